/*
 * Fills the table from class names to lookup functions and searches it. An entry holds no
 * instance: the function fetches one from the scope it is given.
 */
#include "Latchery/Providers/InjectedFieldProviderFactory.h"

#include "Latchery/Providers/ApplicationFieldProvider.h"
#include "Latchery/Providers/QualitySettingsFieldProvider.h"
#include "Latchery/Providers/SystemInfoFieldProvider.h"

FieldTypeFactory::FieldTypeFactory() {
    Register<ApplicationFieldProvider>();
    Register<QualitySettingsFieldProvider>();
    Register<SystemInfoFieldProvider>();
}

FieldProviderType FieldTypeFactory::Get(std::string_view typeName) const {
    const auto found = _typeMapping.find(typeName);
    return found == _typeMapping.end() ? nullptr : found->second;
}
