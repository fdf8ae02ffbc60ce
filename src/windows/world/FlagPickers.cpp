/*
 * Offers a row of numbered flag pictures and sends the tapped one to the server, with a type that
 * tells the two windows apart. The base class does all the work; each window below only supplies
 * its type, its number of flags and the path its pictures begin with.
 */
#include "protocol/C2F_SettingNationFlag.h"
#include "windows/world/MapWindows.h"

namespace MapWindows
{
/// One tap sets a flag.
class FlagPicker : public HotfixComponent
{
protected:
    FlagPicker(int32_t type, int32_t count, const char* pictures) : type(type), count(count), pictures(pictures) {}

private:
    List<ZCommonBt> F_Item{this, "F_Item", &FlagPicker::ShowFlag, &FlagPicker::Pick};

    bool AddAction() override
    {
        F_Item->Refurbish(count);
        return true;
    }
    // The list counts from 0 but pictures and flags count from 1, so index 0 shows icon_country1
    // and index 25 icon_country26. Pick adds the same 1, which keeps the picture and the number
    // sent together.
    void ShowFlag(int32_t index, ZCommonBt& button) { button.setSpriteName(pictures + Number(index + 1)); }

    void Pick(int32_t index)
    {
        CloseOnceAgreed(ZCommonFunction::Send(C2F_SettingNationFlag{.index = index + 1, .type = type}));
    }

    const int32_t type, count;
    const char* const pictures;
};

struct SettingNationPanel final : FlagPicker
{
    SettingNationPanel() : FlagPicker(0, 26, "UI2/Com/icon_country") {}
};
PANEL(SettingNationPanel)

struct SettingUnionNationPanel final : FlagPicker
{
    SettingUnionNationPanel() : FlagPicker(1, 16, "UI2/Com/icon_language_flag") {}
};
PANEL(SettingUnionNationPanel)
} // namespace MapWindows
