#include "common/DialogManager.h"

#include "common/Colours.h"
#include "common/Texts.h"
#include "engine/Log.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/ZTipsManger.h"

ZBasePlane* DialogManager::ShowTips(const std::string& key, const Args& values)
{
    Log::Error("提示：" + key);
    if (!ZLoadSceneManager::Instance().isEnter) return nullptr;
    return ZTipsManger::ShowTips(ZCommonFunction::TranslationString(key, values), true);
}

ZBasePlane* DialogManager::ShowTipsAndColor(const std::string& key, std::string_view colour, const Args& values)
{
    return ZTipsManger::ShowTips(ZCommonFunction::ToColor(ZCommonFunction::TranslationString(key, values), colour),
                                 true);
}
