/*
 * Fills in a notice, and closes it at once when a marker saved by an earlier confirmation can be
 * read. Confirm writes that marker only while the toggle is on; both back buttons close the window
 * without writing it.
 */
#include "engine/controls/ZCToggle.h"
#include "framework/window/HotfixComponent.h"
#include "records/saves/Markers.h"
#include "ui/controls/ZCommonBt.h"

/// A notice that comes back until the player ticks that he has read it.
class ImportantNotePanel final : public HotfixComponent
{
    Control<ZCText> F_TypeText{this, "F_TypeText"};
    Control<ZCText> F_Texts{this, "F_Texts"};
    Control<ZCToggle> F_ReadToggle{this, "F_ReadToggle"};
    Control<ZCText> F_Label{this, "F_Label"};
    Control<ZCommonBt> F_YesButton{this, "F_YesButton", &ImportantNotePanel::Confirm};
    Control<ZCommonBt> mBack{this, "F_Back", &ImportantNotePanel::Close};
    Control<ZCommonBt> mBackBtn{this, "F_BackBtn", &ImportantNotePanel::Close};

    bool AddAction() override
    {
        // Being able to read the file is enough; the text in it is not looked at here.
        if (TempSvae3 read; read.ReadFile()) Close();
        F_TypeText->SetKey("1224");
        F_Label->SetKey("1755");
        F_Texts->SetKey("1756");
        F_YesButton->setName(ZCText::translate("240"));
        return true;
    }

    void Confirm()
    {
        // Without the tick nothing is saved, yet the window closes all the same.
        if (F_ReadToggle->IsOn())
        {
            TempSvae3 read;
            read.txt = "1";
            read.SaveFile();
        }
        Close();
    }
    void Close() { CloseMySelf(); }
};
PANEL(ImportantNotePanel)
