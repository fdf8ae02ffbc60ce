#pragma once

#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"

class RaycetUnit;
class SaDiaoFace;
class Unit;
class ZCommonBt;
class ZCSlider;
class ZCText;

/// What floats over a unit: name, bars, titles and the texts of blows. By it the unit is picked, too.
class UnitCard final : public Trackable
{
public:
    explicit UnitCard(Unit& owner);
    void Start();
    /// The unit has been reborn.
    void Reset();
    void Clear();
    /// Moves the floating texts.
    void Update();

    // ---- Name and bars (UnitCardBars.cpp)
    void SetInfo();
    void SetPetNameColor(int lv);
    void SetNameColor(const std::string& name);
    void UpdateHp();
    void SetttingHpStyle(bool isEmey);
    void SetTilte();

    // ---- What comes and goes (UnitCardTexts.cpp)
    /// 0 is a dodge.
    void FlyUITxt(int mtype, int64_t damage);
    /// The name of the item that holds the skill.
    void FlySkillUITxt(int itemid);
    void UseFace(Key key);

    /// The body shows a frame: the card goes above it.
    void SetHpHight();
    // ---- Picking (UnitCardPicking.cpp)
    void ClickUnit();
    void SelectUnitShowUi(bool isShown);

private:
    /// A text that rises, and is gone after some way.
    struct RisingText
    {
        Handle<ZCText> label;
        Vector2 start;
        float speed, way;
        bool isFlying = false;
        float risen = 0;

        void Show(std::string text);
        void Step();
    };

    void FindObject();
    void ComponentEvent();
    void AddResEvent();
    void AddAction();
    void SettingUnitUiShow();
    void ShowNameAndBars(bool isShown);
    void LoadMapIcon();
    void LoadFace();
    Routine DelayUpdateHpBarHight();
    void PlaceAboveBody();

    void ShowName();
    void ShowPlayerName();
    void ShowBarColour();
    void ShowNpcBar();
    bool StaysFull(int64_t hp);
    void UpdateMp();

    void PlaceSelectArea();
    void Hover(bool isOver);
    void UnitSceletEvent();
    Routine UpdateBoxBounds();

    Unit& Owner;
    Handle<SceneObject> F_HpMpObj, F_Typesetting; // all of it, and the bars
    Handle<ZCText> F_TextName, F_BigTextHp;
    Handle<ZCSlider> F_HpSlider, F_MHpSlider;
    Handle<ZCommonBt> F_SelectButton;
    Handle<RaycetUnit> mRaycetUnit;
    Handle<SaDiaoFace> SaDiaoFaceObj;
    RisingText damageText{{}, {120, 10}, 25, 50}, skillText{{}, {0, 30}, 20, 40};

    bool isFirstHp = false; // a monster's bar stays full until he is first hurt
    int64_t lastHp = 0;
    bool SetRectHigth = false;
};
