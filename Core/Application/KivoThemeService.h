/*
 * Gives the application one way to read, set and follow the theme mode. The mode itself is kept in
 * KivoTheme, so the service has no copy that could differ from it. A mode set here therefore
 * reaches subscribers of the signal through KivoTheme::Changed, once Start has run.
 */
#pragma once
#include "Application/ApplicationSignals.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"

class EngioBridge;

struct IKivoTheme {
    virtual ~IKivoTheme() = default;
    virtual KivoThemeMode Mode() const = 0;
    virtual void SetMode(KivoThemeMode mode) = 0;
    bool IsLight() const { return Mode() == KivoThemeMode::Light; }
    bool IsDark() const { return Mode() == KivoThemeMode::Dark; }
};

// Follows the layout of the host app, and tells everyone when it changes.
class KivoThemeService final : public Living, public IKivoTheme, public IStartable {
public:
    KivoThemeService(EngioBridge& bridge, IPublisher<KivoThemeChangedSignal>& publisher)
        : _bridge(bridge), _publisher(publisher) {}

    KivoThemeMode Mode() const override { return KivoTheme::Mode(); }
    void SetMode(KivoThemeMode mode) override { KivoTheme::SetMode(mode); }
    void Start() override;

private:
    // The bridge and the publisher are only borrowed, and both must outlive the service.
    EngioBridge& _bridge;
    IPublisher<KivoThemeChangedSignal>& _publisher;
};
