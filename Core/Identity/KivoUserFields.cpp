#include "Identity/KivoUserFields.h"

#include "Identity/KivoUser.h"
#include "Records/Record.h"

const FieldList& KivoUserFields::User() {
    static const FieldList fields = [] {
        std::vector<std::string> names;
        for (const auto& member : ToJson(KivoUser(), Dialect::Backend).Members())
            if (member.Name != "experiments") names.push_back(member.Name);
        return names;
    }();
    return fields;
}

std::string KivoUserFields::Experiments(const std::vector<std::string>& experimentNames) {
    return FieldList::Nested("experiments", FieldList(experimentNames).ToFieldString());
}

std::string KivoUserFields::UserWithExperiments(const std::vector<std::string>& experimentNames) {
    if (experimentNames.empty()) return User().ToFieldString();
    return User().Combine(FieldList({Experiments(experimentNames)})).ToFieldString();
}
