#include "config/LanguageText.h"

#include "config/tables/LanguageTables.h"
#include "engine/controls/ZCText.h"
#include "engine/scene/SceneObject.h"

COMPONENT(LanguageText)

void LanguageText::OnStart()
{
    ZCText* const label = Object().Get<ZCText>();
    if (label && !lang.empty()) label->SetText(langAsset::Instance().GetValue(lang));
}
