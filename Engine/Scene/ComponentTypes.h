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

    // T goes by its class name. Files set the fields of its Serialised list, or of the one that it inherits.
    template <std::derived_from<Component> T>
    void Add() {
        const auto& kind = ComponentKind::Of<T>();
        _types.insert_or_assign(kind.Name, Type{&kind, &Make<T>, &Read<T>});
    }

    const Type* Find(std::string_view name) const {
        const auto found = _types.find(name);
        return found == _types.end() ? nullptr : &found->second;
    }

private:
    template <class T>
    static std::shared_ptr<Component> Make(const SceneObject& object) {
        return MakeWithin<T>(object);
    }
    template <class T>
    static void Read(const Json& json, Component& component, const JsonPlace& place) {
        if constexpr (requires { typename T::Serialised; }) {
            auto& listed = static_cast<T::Serialised::Of&>(static_cast<T&>(component));
            FormOf(listed).Read(json, &listed, place);
        } else {
            RecordForm().Read(json, nullptr, place);
        }
    }

    std::map<std::string_view, Type> _types;
};
