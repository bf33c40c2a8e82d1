// How a viewer gets from the name in a scene file to a provider of the application.
#pragma once
#include "Injection/Scope.h"
#include "Latchery/Providers/BaseInjectedFieldProvider.h"
#include "Records/TypeName.h"

#include <map>

// A class of providers: finds its instance in a scope.
using FieldProviderType = IInjectedFieldProvider& (*)(Scope& scope);

struct IFieldTypeFactory {
    virtual ~IFieldTypeFactory() = default;
    virtual FieldProviderType Get(std::string_view typeName) const = 0;  // null for an unknown name
};

// Knows the built-in providers by their class names, and whichever others are registered.
class FieldTypeFactory final : public IFieldTypeFactory {
public:
    FieldTypeFactory();

    template <std::derived_from<IInjectedFieldProvider> T>
    void Register() {
        _typeMapping[ShortTypeName<T>()] = [](Scope& scope) -> IInjectedFieldProvider& { return scope.Get<T>(); };
    }
    FieldProviderType Get(std::string_view typeName) const override;

private:
    std::map<std::string_view, FieldProviderType> _typeMapping;
};

struct IInjectedFieldProviderFactory {
    virtual ~IInjectedFieldProviderFactory() = default;
    virtual IInjectedFieldProvider& GetOrCreateGlobalFieldProvider(FieldProviderType type) = 0;
};

// Takes the providers from the scope in which it is registered.
class DicontaInjectedFieldProviderFactory final : public Living, public IInjectedFieldProviderFactory {
public:
    explicit DicontaInjectedFieldProviderFactory(Scope& scope) : _scope(scope) {}

    IInjectedFieldProvider& GetOrCreateGlobalFieldProvider(FieldProviderType type) override { return type(_scope); }

private:
    Scope& _scope;
};
