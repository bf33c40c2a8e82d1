// The classes of components that scene files can name.
#pragma once
#include "Assets/RecordAsset.h"
#include "Scene/SceneForms.h"
#include "Scene/Template.h"

class ComponentTypes {
public:
    struct Type {
        const ComponentKind* Kind;
        std::shared_ptr<Component> (*Make)(const SceneObject& object);
        void (*Read)(const Json& json, Component& component, const JsonPlace& place);
    };

    // T goes by its class name. Files set the fields of its Serialised list.
    template <std::derived_from<Component> T>
    void Add() {
        const auto& kind = ComponentKind::Of<T>();
        _types.insert_or_assign(
            kind.Name, Type{&kind, [](const SceneObject& object) -> std::shared_ptr<Component> { return MakeShared<T>(object); },
                            [](const Json& json, Component& component, const JsonPlace& place) {
                                if constexpr (requires { typename T::Serialised; })
                                    FormOf(static_cast<T&>(component)).Read(json, &static_cast<T&>(component), place);
                                else
                                    RecordForm().Read(json, nullptr, place);
                            }});
    }

    const Type* Find(std::string_view name) const {
        const auto found = _types.find(name);
        return found == _types.end() ? nullptr : &found->second;
    }

private:
    std::map<std::string_view, Type> _types;
};
