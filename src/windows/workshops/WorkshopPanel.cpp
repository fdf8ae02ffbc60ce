/*
 * Refills the chosen tab when the window opens, when a tab is pressed and on the events it listens
 * to. Tabs 0 and 1 show recipes of different work; the others belong to the derived panel.
 */
#include "windows/workshops/WorkshopPanel.h"

bool WorkshopPanel::AddResEvent()
{
    for (const char* event :
         {"W2C_InformForgingCooking", " M2C_InformFiefBagItemData", " G2C_DeleteFeifBag", " G2C_FiefChangeBag"})
        On(event, &WorkshopPanel::LoadTypeBtn);
    return HallPanel::AddResEvent();
}

bool WorkshopPanel::AddAction()
{
    LoadTypeBtn();
    return HallPanel::AddAction();
}

void WorkshopPanel::LoadTypeBtn()
{
    const int32_t tab = F_MainBtnType->Index();
    tab == 0 ? F_DangZaoObj->Show(craft) : tab == 1 ? F_HuoChengObj->Show(merging) : ShowPage(tab);
}
