/*
 * Keeps a table from names to lists of proxies in order of registration. Registering appends to a
 * list and lookup takes its end, so when the newest proxy leaves, the one before it answers again.
 * Dead references are dropped on lookup, and a name goes from the table once its list is found
 * empty.
 */
#include "AnimSequencer/Tracking/FlowTransformProxy.h"

#include <algorithm>
#include <map>

namespace {

std::map<std::string, std::vector<Ref<FlowTransformProxy>>> transformProxyLookup;

}  // namespace

FlowTransformProxy* FlowTransformProxy::GetProxy(const std::string& identifier) {
    const auto entry = transformProxyLookup.find(identifier);
    if (entry == transformProxyLookup.end()) return nullptr;
    std::erase_if(entry->second, [](const auto& proxy) { return !proxy; });
    if (!entry->second.empty()) return &*entry->second.back();
    transformProxyLookup.erase(entry);
    return nullptr;
}

Ref<SceneObject> FlowTransformProxy::GetTransform(const std::string& identifier) {
    const FlowTransformProxy* proxy = GetProxy(identifier);
    return proxy ? &proxy->Object() : nullptr;
}

std::vector<Ref<FlowTransformProxy>> FlowTransformProxy::GetAllProxies(const std::string& identifier) {
    // GetProxy has pruned the list by now, and since it found a proxy, the index can't add an
    // empty entry.
    return GetProxy(identifier) ? transformProxyLookup[identifier] : std::vector<Ref<FlowTransformProxy>>();
}

void FlowTransformProxy::Set(std::string identifier) {
    // Must come before the new name is stored, as Clear finds the list by the old one.
    Clear();
    _identifier = std::move(identifier);
    TryUpdateProxy();
}

void FlowTransformProxy::UpdateProxy() {
    if (_identifier.empty()) return;
    auto& proxies = transformProxyLookup[_identifier];
    // A proxy that is already listed keeps its place, so registering it again doesn't make it the
    // newest.
    if (std::ranges::find(proxies, Ref(*this)) == proxies.end()) proxies.emplace_back(*this);
}

void FlowTransformProxy::TryUpdateProxy() {
    if (_autoUpdateProxy) UpdateProxy();
}

void FlowTransformProxy::Clear() {
    const auto entry = transformProxyLookup.find(_identifier);
    if (entry == transformProxyLookup.end()) return;
    std::erase(entry->second, Ref(*this));
    if (entry->second.empty()) transformProxyLookup.erase(entry);
}
