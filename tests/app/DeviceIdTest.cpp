#include "app/DeviceId.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

/// As in two homes whose players have both followed the README.
TEST(DeviceIdTest, WhoWritesTheSameNameElsewhereIsAnotherPlayer)
{
    Settings::Set("device.id=second");
    const TempFolder one, other, earlier;
    std::filesystem::create_directory(earlier / "ZAssetbundle"); // it has been played
    const auto idIn = [](const TempFolder& folder)
    {
        Platform::Get().writableFolder = folder.path;
        return DeviceId();
    };
    const std::string id = idIn(one);
    EXPECT_NE(id, idIn(other));
    EXPECT_EQ(id, idIn(one));
    EXPECT_EQ(idIn(earlier), "second") << "its lord is known by that";
}
