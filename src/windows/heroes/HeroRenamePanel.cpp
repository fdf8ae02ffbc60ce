/*
 * Takes a typed name, strips blanks from it, refuses it with a tip if it is empty, too long or has
 * forbidden characters, and otherwise sends it with the state and id that OnInit stored.
 */
#include "common/DialogManager.h"
#include "common/FilterWord.h"
#include "common/Requests.h"
#include "protocol/C2F_RenameName.h"

/// Asks for a new name. Arguments: who gets it, a `Renamed`; and his id.
class HeroRenamePanel final : public HotfixComponent
{
    Control<ZCInputField> F_BenameInputField{this, "F_BenameInputField"};
    Control<ZCommonBt> F_BenameYesButton{this, "F_BenameYesButton", &HeroRenamePanel::Rename};

    bool OnInit(const Args& args) override
    {
        state = args.Get<int32_t>(0);
        heroId = args.Get<int64_t>(1, 0);
        return true;
    }
    static const char* WhyNot(const std::string& name)
    {
        constexpr size_t mostBytes = 22;
        if (name.empty()) return "1293";
        if (name.size() > mostBytes) return "名字长度不能大于6个汉字";
        return SystemUtil::IsInvaild(name) ? "有非法字符" : nullptr;
    }
    void Rename()
    {
        std::string name = F_BenameInputField->Text();
        // Removes spaces and control characters anywhere in the name. The letter must be unsigned:
        // as negative chars, the bytes of Chinese text would count as below a space and vanish.
        std::erase_if(name, [](unsigned char letter) { return letter <= ' '; });
        if (const char* refusal = WhyNot(name)) return void(DialogManager::ShowTips(refusal));
        CloseOnceAgreed(ZCommonFunction::Send(C2F_RenameName{.mid = heroId, .state = state, .name = name}));
    }

    int32_t state = 0;
    int64_t heroId = 0;
};
PANEL(HeroRenamePanel)
