#include "config/LanguageText.h"
#include "framework/Debuge.h"
#include "framework/window/HotfixComponent.h"
#include "save/BataManager.h"
#include "save/RoleManager.h"
#include "windows/main/Hud.h"

namespace
{
/// The groups of controls that come and go with what the player does. Bit i of a layout stands for the object named i.
constexpr const char* ButtonType[] = {"F_People",      "F_BuildItem",  "F_CloudStorage", "F_ZuImage",
                                      "F_Tarnel",      "F_BuildQueue", "F_HeroInfoObj",  "F_Smapsign",
                                      "F_TaskInfoObj", "F_PayRigthTop"};
constexpr int32_t CityState = 895, EditorState = 2, MoveState = 0, ClickBuild = 0, WorldBuild = 984, CityOut = 888;

/// None for a pattern that leaves the screen as it is.
std::optional<int32_t> LayoutOf(GamePattern pattern)
{
    using enum GamePattern;
    // clang-format off
    switch (pattern)
    {
    case CityPattern:                      return CityState;
    case MovePattern: case MoveSoldier:    return MoveState;
    case ClearPattern: case CraterPattern: return EditorState;
    case ClickBuildPattern:                return ClickBuild;
    case WorldPattern:                     return WorldBuild;
    case CityOutPattern:                   return CityOut;
    default:                               return std::nullopt;
    }
    // clang-format on
}
} // namespace

/// What surrounds the player in every scene. It is made of blocks, and only starts them, ends them and hides their
/// groups of controls.
///
/// A block is a panel like any other, with its own controls, events, routines, frame step and layout (MainBuildButtons
/// is one). It becomes a part of this window by a line in MainUIPanel.layout; the order of those lines is that of their
/// set-up, their frame steps and their drawing. Its top object fills the screen and always stays shown.
class MainUIPanel final : public HotfixComponent
{
    bool AddResEvent() override
    {
        On("GamePatternEvent", &MainUIPanel::FollowPattern);
        On("SettingLanguage", &MainUIPanel::Translate);
        return true;
    }
    bool AddAction() override
    {
        for (UIPlaneComponent* block : Hud::BlocksOf(*mUiPlane)) block->openInit(ZBasePlane::OT_Normal, {});
        UpdateState(CityState);
        StartCoroutine(CheckSaveFile());
        return true;
    }
    void Clear() override
    {
        for (UIPlaneComponent* block : Hud::BlocksOf(*mUiPlane)) block->CloseClear();
    }

    void FollowPattern()
    {
        const GamePattern pattern = RoleManager::Instance().mGamePattern;
        if (const std::optional<int32_t> layout = LayoutOf(pattern)) UpdateState(*layout);
        Debuge::LogError("切换模型" + std::string(EnumName(pattern)));
    }
    /// The blocks write anew what isn't in their layouts.
    void Translate()
    {
        for (LanguageText* label : mUiPlane->Object().GetAll<LanguageText>()) label->Translate();
    }
    void UpdateState(int32_t layout)
    {
        for (size_t i = 0; i < std::size(ButtonType); ++i)
            if (SceneObject* group = mUiPlane->Object().Find(ButtonType[i])) group->SetActive(layout >> i & 1);
    }

    /// What the player has built is on the disk a few seconds later.
    static Routine CheckSaveFile()
    {
        while (true)
        {
            co_await Seconds(3);
            if (BataManager::isBuildSave) BataManager::Instance().SaveDataImmediate();
        }
    }
};
PANEL(MainUIPanel)
