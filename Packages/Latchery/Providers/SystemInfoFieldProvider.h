#pragma once
#include "Latchery/Providers/BaseInjectedFieldProvider.h"

class Display;

enum class SystemInfoField {
    BatteryLevel,
    BatteryIsCharging,
    OperatingSystem,
    ProcessorType,
    ProcessorFrequency,
    ProcessorCount,
    SystemMemorySize,
    DeviceUniqueIdentifier,
    DeviceName,
    DeviceModel,
    GraphicsMemorySize,
    GraphicsDeviceName,
    GraphicsDeviceVendor,
    GraphicsShaderLevel,
    GraphicsMultiThreaded,
    MaxTextureSize,
    MaxCubemapSize,
};

// The device, as Linux and the graphics driver describe it. Sizes are megabytes and the frequency is in megahertz.
// What they don't tell is empty or 0, and the level of a missing battery is −1.
class SystemInfoFieldProvider final : public BaseInjectedFieldProvider<SystemInfoField> {
public:
    explicit SystemInfoFieldProvider(const Display* display) : _display(display) {}

private:
    FieldValue ValueOf(Field field) const override;

    const Display* _display;
};
