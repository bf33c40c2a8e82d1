/*
 * Reads facts about the device from text files of Linux on each request, and graphics facts from
 * the display if there is one. A missing file or name gives an empty text, which NumberIn turns
 * into 0, so most fields need no check of their own. The battery level does, since 0 would be a
 * real charge.
 */
#include "Latchery/Providers/SystemInfoFieldProvider.h"

#include "Display/Display.h"
#include "Maths/Numbers.h"
#include "Text/Trimmed.h"

#include <filesystem>
#include <fstream>
#include <thread>

#include <fmt/format.h>

namespace {

// What follows a name and its ":" or "=" in a file of the kernel or the system; without a name, the first line.
std::string SystemFact(const std::filesystem::path& file, std::string_view name = "") {
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) {
        // An empty name matches any line. The first match wins, so /proc/cpuinfo answers for the
        // first processor it lists.
        if (!line.starts_with(name)) continue;
        std::erase(line, '"');
        // "MemTotal: 16384 kB" gives "16384 kB". Without a delimiter, npos + 1 wraps to 0 and the
        // whole line is returned.
        return std::string(Trimmed(std::string_view(line).substr(name.empty() ? 0 : line.find_first_of(":=") + 1)));
    }
    return "";
}

// Reads the leading number and ignores the unit: "16384 kB" gives 16384. Text without a number
// gives 0.
double NumberIn(const std::string& text) { return std::strtod(text.c_str(), nullptr); }

std::string BatteryFact(const char* file) {
    std::error_code missing;
    // With the error code, a directory that can't be opened gives an empty range instead of an
    // exception.
    for (const auto& supply : std::filesystem::directory_iterator("/sys/class/power_supply", missing))
        if (SystemFact(supply.path() / "type") == "Battery") return SystemFact(supply.path() / file);
    return "";
}

// The machine's own id is confidential, so only a hash of it is shown.
std::string DeviceIdentifier() {
    const std::string machine = SystemFact("/etc/machine-id");
    // Hashing the prefix alone would give all machines without an id the same identifier, so they
    // get an empty one.
    return machine.empty() ? "" : fmt::format("{:016x}", std::hash<std::string>()("Latchery" + machine));
}

}  // namespace

FieldValue SystemInfoFieldProvider::ValueOf(Field field) const {
    // A lambda, so that the device is described only when a graphics field is asked for.
    const auto graphics = [this] { return _display ? _display->Device().Describe() : GraphicsFacts(); };
    switch (field) {
        case Field::BatteryLevel:
            // The file holds a percentage: "85" becomes 0.85.
            return BatteryFact("capacity").empty() ? -1.0f : float(NumberIn(BatteryFact("capacity")) / 100);
        case Field::BatteryIsCharging:
            return BatteryFact("status") == "Charging" || BatteryFact("status") == "Full";
        case Field::OperatingSystem:
            return SystemFact("/etc/os-release", "PRETTY_NAME");
        case Field::ProcessorType:
            return SystemFact("/proc/cpuinfo", "model name");
        case Field::ProcessorFrequency:
            return RoundToInt(NumberIn(SystemFact("/proc/cpuinfo", "cpu MHz")));
        case Field::ProcessorCount:
            // The standard library returns 0 if it can't tell.
            return int(std::thread::hardware_concurrency());
        case Field::SystemMemorySize:
            // The kernel counts in kilobytes here: 16384 becomes 16.
            return ToWhole(NumberIn(SystemFact("/proc/meminfo", "MemTotal")) / 1024);
        case Field::DeviceUniqueIdentifier:
            return DeviceIdentifier();
        case Field::DeviceName:
            return SystemFact("/proc/sys/kernel/hostname");
        case Field::DeviceModel:
            return SystemFact("/sys/class/dmi/id/product_name");
        case Field::GraphicsMemorySize:
            // This file counts in bytes, so it is divided by 1048576.
            return ToWhole(NumberIn(SystemFact("/sys/class/drm/card0/device/mem_info_vram_total")) / (1 << 20));
        case Field::GraphicsDeviceName:
            return graphics().Name;
        case Field::GraphicsDeviceVendor:
            return graphics().Vendor;
        case Field::GraphicsShaderLevel:
            return graphics().Version;
        case Field::GraphicsMultiThreaded:
            return false;
        case Field::MaxTextureSize:
            return graphics().MaxTextureSize;
        case Field::MaxCubemapSize:
            return graphics().MaxCubemapSize;
    }
    return {};
}
