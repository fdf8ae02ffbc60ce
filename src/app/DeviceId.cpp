#include "app/DeviceId.h"

#include "common/device/FilesAndDevice.h"
#include "engine/files/Files.h"
#include "engine/files/KeyValues.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"

#include <fmt/format.h>
#include <random>
#include <stdexcept>
#include <unistd.h>

namespace
{
constexpr const char* machineKey = "machine";

std::string Unguessable()
{
    std::random_device random;
    return fmt::format("{:x}{:x}{:x}{:x}", random(), random(), random(), random());
}
std::string MachinesOwn() { return Files::Read("/etc/machine-id").value_or(""); }

/// Without it he would log in as a stranger, and a new one each time.
void Keep(const char* key, const std::string& value)
{
    KeyValues::Set(key, value);
    if (KeyValues::Get(key) != value)
        throw std::runtime_error("KeyValues.json, which holds this machine's name, can't be read.");
}
} // namespace

std::string DeviceId()
{
    std::string machine = KeyValues::Get(machineKey);
    const std::string named = Settings::Text("device.id");
    if (machine.empty())
    {
        // Devices used to log in by their name or their machine's, and keep it, or they would lose their lords.
        if (std::filesystem::exists(Platform::Get().writableFolder / "ZAssetbundle"))
            machine = named.empty() ? MachinesOwn() : named;
        if (machine.empty()) machine = Unguessable();
        Keep(machineKey, machine);
    }
    return machine == named ? named : ZCommonFunction::GetMD5(fmt::format("korvale {} {}", machine, getuid()));
}

std::string RenewedDeviceId()
{
    constexpr const char* key = "renewed";
    const std::string machine = KeyValues::Get(machineKey);
    if (machine != Settings::Text("device.id") && machine != MachinesOwn()) return "";
    if (KeyValues::Get(key).empty()) Keep(key, Unguessable());
    return KeyValues::Get(key);
}
