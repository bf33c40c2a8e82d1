#pragma once
#include "Injection/Scope.h"

// While a scene loads for somebody, each scope that is built in it takes that one's scope as its parent, and extra rows.
class ScopeOverrides {
public:
    // In force until the returned object goes, so that a load that fails lifts it too. The newest counts.
    class [[nodiscard]] Override : Link {
    public:
        Override(ScopeOverrides& overrides, Scope& parent, std::function<void(Scope&)> install)
            : _parent(parent), _install(std::move(install)) {
            Join(overrides._all);
        }

    private:
        friend class ScopeOverrides;
        Scope& _parent;
        std::function<void(Scope&)> _install;
    };

    Scope* Parent() const { return Newest() ? &Newest()->_parent : nullptr; }
    // Call it after the scope's own registrations and before it is built.
    void Install(Scope& scope) const {
        if (const auto* newest = Newest(); newest && newest->_install) newest->_install(scope);
    }

private:
    const Override* Newest() const { return _all.IsAlone() ? nullptr : static_cast<const Override*>(_all.Previous); }
    Link _all;
};
