/*
 * Checks which id a data folder gets: a fresh folder has one of its own and keeps it, while a
 * folder that already holds ZAssetbundle goes by the configured name, or else by the machine.
 */
#include "app/DeviceId.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

/// As in the homes of two who use one machine, or copies of it, or have both followed the README.
TEST(DeviceIdTest, WhoHasTheSameNameOrMachineIsAnotherPlayer)
{
    const auto idIn = [](const TempFolder& folder)
    {
        Platform::Get().writableFolder = folder.path;
        return DeviceId();
    };
    // The empty name stands for a player who has configured none.
    for (const char* name : {"second", ""})
    {
        Settings::Set(std::string("device.id=") + name);
        const TempFolder one, other, earlier, later;
        for (const TempFolder* played : {&earlier, &later})
            std::filesystem::create_directory(played->path / "ZAssetbundle");
        const std::string id = idIn(one);
        EXPECT_NE(id, idIn(other));
        EXPECT_EQ(id, idIn(one));
        // A machine may have neither name nor machine id; then two older folders share nothing,
        // and their ids must differ.
        const bool hasOwn = *name || !Files::Read("/etc/machine-id").value_or("").empty();
        EXPECT_EQ(idIn(earlier) == idIn(later), hasOwn) << "its lord is known by that";
        EXPECT_TRUE(!*name || idIn(earlier) == name);
        const std::string renewed = RenewedDeviceId();
        EXPECT_EQ(renewed.empty(), !hasOwn) << "others can find out what he has had";
        EXPECT_EQ(renewed, RenewedDeviceId());
        // A fresh folder never had a shared id, so there is nothing to renew.
        idIn(one);
        EXPECT_EQ(RenewedDeviceId(), "");
    }
}
