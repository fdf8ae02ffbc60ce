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
std::string Unguessable()
{
    std::random_device random;
    return fmt::format("{:x}{:x}{:x}{:x}", random(), random(), random(), random());
}
} // namespace

std::string DeviceId()
{
    constexpr const char* key = "machine";
    std::string machine = KeyValues::Get(key);
    const std::string named = Settings::Text("device.id");
    if (machine.empty())
    {
        // Devices used to log in by their name or their machine's, and keep it, or they would lose their lords.
        if (std::filesystem::exists(Platform::Get().writableFolder / "ZAssetbundle"))
            machine = named.empty() ? Files::Read("/etc/machine-id").value_or("") : named;
        if (machine.empty()) machine = Unguessable();
        KeyValues::Set(key, machine);
        if (KeyValues::Get(key) != machine) // he would log in as a stranger, and a new one each time
            throw std::runtime_error("KeyValues.json, which holds this machine's name, can't be read.");
    }
    return machine == named ? named : ZCommonFunction::GetMD5(fmt::format("korvale {} {}", machine, getuid()));
}
