#include "config/LanguageText.h"

#include "config/tables/LanguageTables.h"
#include "engine/SceneObject.h"
#include "engine/ZCText.h"

COMPONENT(LanguageText)

void LanguageText::OnStart()
{
    ZCText* const label = Object().Get<ZCText>();
    if (label && !lang.empty()) label->SetText(langAsset::Instance().GetValue(lang));
}
