/*
 * Turns a text key with its values into a tip on screen. ShowTips and ShowTipsAndColor wrap their
 * arguments in a DialogContext and go through ShowDialog, which hands the finished text to
 * ZTipsManger. TellLater ends in ShowTips as well, but from a routine that waits first.
 */
#include "common/DialogManager.h"

#include "common/Colours.h"
#include "common/Texts.h"
#include "engine/Log.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/WindowStack.h"
#include "framework/window/ZTipsManger.h"

std::string DialogContext::GetDec() const
{
    const std::string text = ZCommonFunction::TranslationString(key, parmas);
    return color.empty() ? text : ZCommonFunction::ToColor(text, color);
}

ZBasePlane* DialogManager::ShowTips(const std::string& key, const Args& values)
{
    Log::Error("提示：" + key);
    return ZLoadSceneManager::Instance().isEnter ? ShowTipsAndColor(key, "", values) : nullptr;
}

// Takes its arguments by value: the routine outlives the call that started it, so references could
// dangle by the time it resumes.
static Routine ShowOnceSeen(std::string key, Args values)
{
    co_await Until([] { return ZTipsManger::CanRead() && !WindowStack::IsActiveWindos(UI_SOLID); });
    DialogManager::ShowTips(key, values);
}

void DialogManager::TellLater(const std::string& key, const Args& values)
{
    Routines::Start({}, ShowOnceSeen(key, values), "news");
}

ZBasePlane* DialogManager::ShowTipsAndColor(const std::string& key, std::string_view colour, const Args& values)
{
    return ShowDialog(DT_Normal, {DialogContext{key, std::string(colour), values}});
}

ZBasePlane* DialogManager::ShowDialog(DialogType type, const std::vector<DialogTool>& tools)
{
    if (type != DT_Normal) return nullptr;
    const auto* context = GetDialogMsg<DialogContext>(tools);
    return ZTipsManger::ShowTips(context ? context->GetDec() : "", true);
}
