#pragma once

#include "common/DialogManager.h"
#include "common/Texts.h"
#include "engine/Args.h"
#include "protocol/Message.h"

// A new window is a class in its feature's folder, with its PANEL line (heroes/HeroRenamePanel.cpp is a short one), and
// a layout in content/templates/UIPanel/QPH/, for which `./run --draft NAME` prints a beginning once the class is
// there. SceneManager opens it by its path. What many windows show is made once, in ui/blocks/: see
// gallery/GalleryBlocks.cpp. What a window asks the player stands in Asking.h. It closes behind its last request by
// CloseOnceAgreed. When it may be opened for something else while it is open, its layout has RefreshType=Reset. It
// needs a `show` in the tour: see app/tour/Tour.h.

/// What every window does in a word.
namespace Words
{
/// In the player's language.
inline std::string Say(std::string_view key, const Args& values = {})
{
    return ZCommonFunction::TranslationString(key, values);
}
/// What a figure is, and the figure.
inline std::string Labelled(std::string_view key, const auto& value) { return Say("{0}:{1}", {Say(key), value}); }
inline void Tip(const std::string& key) { DialogManager::ShowTips(key); }
/// Says so once the server has agreed, whatever is open by then: `Send(request, {}, TipOnceAgreed("1426"))`.
inline auto TipOnceAgreed(const char* key)
{
    return [key](const auto& reply) -> void
    {
        static_assert(requires { reply.error; }, "TipOnceAgreed takes the answer to a request.");
        if (reply.error == 0) Tip(key);
    };
}

/// That an event has brought.
template <IsMessage Message>
Message MessageIn(const Args& args)
{
    return *args.Get<SharedMessage>(0).Get<Message>();
}
} // namespace Words
