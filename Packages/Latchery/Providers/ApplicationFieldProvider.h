/*
 * Declares the application's fields and the provider that computes them on request. The base turns
 * a key into an enum member, then calls ValueOf or, for an editor, GetEditorPreview.
 */
#pragma once
#include "Latchery/Providers/BaseInjectedFieldProvider.h"

class Clocks;

enum class ApplicationField {
    ProductName,
    CompanyName,
    BundleId,
    Version,
    EngioVersion,
    Platform,
    SystemLanguage,
    BuildGUID,
    IsEditor,
    IsDebug,
    IsFullRelease,
    TargetFrameRate,
};

// What only the application knows of itself.
struct ApplicationFacts {
    std::string ProductName, CompanyName, BundleId, Version, EngioVersion, Platform;
};

class ApplicationFieldProvider final : public BaseInjectedFieldProvider<ApplicationField> {
public:
    ApplicationFieldProvider(const ApplicationFacts& facts, const Clocks& clocks) : _facts(facts), _clocks(clocks) {}

private:
    FieldValue ValueOf(Field field) const override;
    FieldValue GetEditorPreview(Field field) const override;

    ApplicationFacts _facts;
    // Unlike the facts, which are a copy, the clocks are only referred to and must outlive the
    // provider.
    const Clocks& _clocks;
};
