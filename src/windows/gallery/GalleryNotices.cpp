/*
 * Wires up a panel of small effects: links in a notice, a satchel of goods, a tossed coin, music
 * and a film. Links and satchel frames both end in Sell, which only queues flying icons and
 * changes no stock. Lock, Darken and Open act on the satchel as a whole, not on its frames.
 */
#include "audio/ZTAudio.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/CanvasGroup.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZAnimator.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/controls/ZImageText.h"
#include "ui/feedback/EffectManager.h"
#include "ui/hover/HoveringHintManager.h"

/// The gallery's town gate: a notice with icons and links, a satchel with tooltips that can be locked, gains that fly
/// up, a wishing well, music and a film.
class GalleryNotices final : public HotfixComponent
{
    Control<ZImageText> F_Notice{this, "F_Notice"};
    Control<CanvasGroup> F_Satchel{this, "F_Satchel"};
    Control<ZCommonBt> F_Lock{this, "F_Lock", &GalleryNotices::Lock};
    Control<ZCommonBt> F_Darken{this, "F_Darken", &GalleryNotices::Darken};
    Control<ZCommonBt> F_Open{this, "F_Open", &GalleryNotices::Open};
    Control<ZAnimator> F_Coin{this, "F_Coin"};
    Control<ZCommonBt> F_Toss{this, "F_Toss", &GalleryNotices::Toss};
    Control<CanvasGroup> F_Music{this, "F_Music"};
    Control<ZCommonBt> F_Scroll{this, "F_Scroll", &GalleryNotices::ShowFilm};

    bool AddAction() override
    {
        F_Notice->SetText(ZCommonFunction::TranslationChamgeString("告示全文"));
        // A link's key is either "coin" or an item id in digits; std::stoi throws on a key that
        // does not begin with a number.
        F_Notice->CallBack.Set(this, [this](const std::string& key) { key == "coin" ? Toss() : Sell(std::stoi(key)); });
        // The sound hangs on the animation, so it comes with the button as well as with the link.
        F_Coin->RegEvent("Toss", 0.85f,
                         [](const FAnimatorData&) { ZTAudio::Instance().PlayEffectAudio("4/pay_gold"); });

        const auto& goods = itemAsset::Instance().ProList;
        // Goods fill the frames in order. With 20 frames and 12 goods the last 8 are hidden; goods
        // beyond the frames are not shown.
        size_t next = 0;
        for (ZCommonBt* frame : F_Satchel.Object().GetAll<ZCommonBt>())
        {
            frame->Object().SetActive(next < goods.size());
            if (next < goods.size()) Fill(*frame, goods[next++]);
        }

        // Each capture raises the counter and keeps its own copy, so the buttons are numbered from
        // 1 in the order in which they are found.
        int32_t type = 0;
        for (ZCommonBt* button : F_Music.Object().GetAll<ZCommonBt>())
            button->nBtEvent.Set(this, [type = ++type](ZCommonBt*) { Play(type); });
        return true;
    }

    void Fill(ZCommonBt& frame, const itemProperty& item)
    {
        // The frame needs a child named Icon with an image, as both results are used unchecked.
        frame.Object().Find("Icon")->Get<ZCImage>()->SetSprite(
            Sprite::find(fmt::format("UI2/Item/{}/{}", item.type, item.icon)));
        // The handlers keep copies of the name and the id, not a reference to the record.
        frame.onHovering.Set(
            this, [name = item.name](bool isOver)
            { HoveringHintManager::Instance().OnHoveringHintTextble(isOver, ZCText::translate(name)); });
        frame.nBtEvent.Set(this, [this, id = item.ID32()](ZCommonBt*) { Sell(id); });
    }

    void Lock() { ZCommonFunction::Refuse(F_Satchel.Object(), "现在不能使用。"); }
    void Darken() { ZCommonFunction::Refuse(F_Satchel.Object(), "现在不能使用。", ZCommonFunction::ChangeDrak); }
    // The empty reason lifts what Lock or Darken has set.
    void Open() { ZCommonFunction::Refuse(F_Satchel.Object(), ""); }

    void Sell(int32_t item)
    {
        constexpr int32_t gold = 10035;
        EffectManager::Instance().AddUIFlyQueue(item, 1, true);
        EffectManager::Instance().AddUIFlyQueue(gold, 30, false);
    }
    void Toss() { F_Coin->Play("Toss"); }

    /// The fourth button ends it.
    static void Play(int32_t type)
    {
        constexpr const char* pieces[] = {"1/BG10-Pi_Pa_Village", "1/BG08-Buddha's_Dream", "1/BAT2-Xiao_Luo_Conflict"};
        // Types begin at 1, so type 1 plays the first piece; 0 would reach before the array.
        // Anything above 3 stops the music.
        type <= 3 ? ZTAudio::Instance().PlayMusic(pieces[type - 1]) : ZTAudio::Instance().StopMusic();
    }
    void ShowFilm()
    {
        SceneManager::Instance().ShowWindos("CommonControl/ViewScreenPlane", WT_NoClose, {std::string("cg")});
    }
};
PANEL(GalleryNotices)
