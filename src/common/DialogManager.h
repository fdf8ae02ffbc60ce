#pragma once

#include "engine/Args.h"

#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class ZBasePlane;

/// Only DT_Normal shows anything; questions with buttons are asked through Questions.h.
enum DialogType : int32_t
{
    DT_Normal,
    DT_Dialog,
    DT_Help,
    DT_Scrollbar,
    DT_Mini
};

// ---- What a dialog is asked for with

struct DialogContext
{
    std::string key;
    std::string color{}; // of the whole text; empty: none
    Args parmas{};

    /// As the player reads it.
    std::string GetDec() const;
    const std::string& GetDecTxt() const { return key; }
};
struct DialogParams
{
    Args parmas;
};
struct DialogOK
{
    std::function<bool()> OkFun;
};
struct DialogCance
{
    std::function<bool()> CanceFun;
};
using DialogTool = std::variant<DialogContext, DialogParams, DialogOK, DialogCance>;

/// Tells the player something short:
///
///     DialogManager::ShowTips("1876");             // by the text's key
///     DialogManager::ShowTips("2101", {missing});  // with a value in it
///     DialogManager::TellLater("1861");            // news, which wait until he can read them
class DialogManager
{
public:
    /// A text that is no key shows as it is. Between two scenes tips are lost; then there is no window.
    static ZBasePlane* ShowTips(const std::string& key, const Args& values = {});
    /// The same in a colour, and always.
    static ZBasePlane* ShowTipsAndColor(const std::string& key, std::string_view colour, const Args& values = {});
    /// Once no window, fight, loading screen or other tip hides it.
    static void TellLater(const std::string& key, const Args& values = {});

    ///     ShowDialog(DT_Normal, {DialogContext{"2101", "red", {missing}}});
    static ZBasePlane* ShowDialog(DialogType type, const std::vector<DialogTool>& tools);
    /// The first tool of that kind, or none.
    template <class T>
    static const T* GetDialogMsg(const std::vector<DialogTool>& tools)
    {
        for (const DialogTool& tool : tools)
            if (const T* found = std::get_if<T>(&tool)) return found;
        return nullptr;
    }
};
