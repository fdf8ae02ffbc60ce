/*
 * Puts a key's text on the object's label, unless the label has come to show something else since.
 */
#include "config/LanguageText.h"

#include "config/tables/LanguageTables.h"
#include "engine/controls/ZCText.h"
#include "engine/scene/SceneObject.h"

COMPONENT(LanguageText)

void LanguageText::Translate()
{
    ZCText* const label = Object().Get<ZCText>();
    if (!label || lang.empty() || (!shown.empty() && label->Text() != shown)) return;
    shown = langAsset::Instance().GetValue(lang);
    label->SetText(shown);
}
