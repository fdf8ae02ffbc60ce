#pragma once

#include "framework/window/Control.h"
#include "framework/window/Row.h"
#include "framework/window/UIPlaneComponent.h"
#include "protocol/Message.h"

#include <concepts>
#include <map>

/// Base of every panel: what a window does. A new one is made for each opening of its window, by its class name.
///
///     class HeroRenamePanel final : public HotfixComponent
///     {
///         Control<ZCInputField> F_Input {this, "F_Input"};
///         Control<ZCommonBt>    F_Yes   {this, "F_Yes", &HeroRenamePanel::Confirm};
///
///         bool OnInit(const Args& args) override { heroId = args.Get<int64_t>(0); return true; }
///         void Confirm();
///     };
///     PANEL(HeroRenamePanel)
///
/// The set-up runs OnInit, FindObject, AddComponentEvent, AddResEvent and AddAction; the first that returns false ends
/// it. A failure is logged, and the window stays open with what was done so far and a button that closes it.
///
/// A panel ends when its window closes or gets another one. Its routines and callbacks end with it, and it can't reach
/// the window any more; its memory stays until the end of the frame, so the handler that ended it may go on.
class HotfixComponent : public Trackable, public ControlOwner
{
public:
    ~HotfixComponent() override { EndLife(); }

    void Init(UIPlaneComponent& host);
    /// The window closes: undo what the panel has changed outside of it.
    virtual void Clear() {}

    /// `Send(question, this, &Panel::Show)` gives the question's number here. The handler hears what answers it, once
    /// records have changed by that, and what the server tells of it later without being asked.
    template <class Panel, IsMessage Answer>
    void HearAnswer(int32_t question, void (Panel::*show)(const Answer&))
    {
        const bool isFirst = !questions.contains(&Answer::Type);
        questions[&Answer::Type] = question;
        const auto take = [this, show](const Answer& answer)
        {
            if (answer.rpcId == 0 || answer.rpcId == questions[&Answer::Type])
                (static_cast<Panel*>(this)->*show)(answer);
        };
        if (isFirst) On<Answer>(take);
    }

protected:
    /// Reads the window's arguments; false when they are unusable.
    virtual bool OnInit(const Args&) { return true; }
    /// Binds the Control members.
    virtual bool FindObject();
    /// Hooks their handlers.
    virtual bool AddComponentEvent();
    /// Registers for events: `On("F2C_RenameName", &HeroRenamePanel::Refresh)`. For one that brings a message, the
    /// handler's parameter says which: `On(&DealPanel::TakeHisOffer)`.
    virtual bool AddResEvent() { return true; }
    /// Shows the first data and sends the first requests.
    virtual bool AddAction() { return true; }

    void CloseMySelf(bool clearBack = false);
    /// For a step of the set-up that finds nothing to show: closes the window and gives false.
    bool GiveUp();
    /// With the number of the window's last request: closes it once the server has agreed. After a refusal it stays, so
    /// that the player can mend what he entered. If the line breaks it closes, too, or he might ask for the same again.
    void CloseOnceAgreed(std::same_as<int32_t> auto request) { OnceAgreed(request, false); }
    /// The same for all windows.
    void CloseAllOnceAgreed(std::same_as<int32_t> auto request) { OnceAgreed(request, true); }
    /// For a request without a number: if it hasn't left, the player can press again.
    void CloseOnceSent(std::same_as<bool> auto isSent)
    {
        if (isSent) CloseMySelf();
    }
    void ResetMySelf();
    /// Ends with the panel.
    RunningRoutine StartCoroutine(Routine routine);
    void StopAllCoroutines() { Routines::StopAll(this); }

    template <class Panel>
    void On(const std::string& event, void (Panel::*handler)())
    {
        Listen(event, [this, handler](const Args&) { (static_cast<Panel*>(this)->*handler)(); });
    }
    template <class Panel>
    void On(const std::string& event, void (Panel::*handler)(const Args&))
    {
        Listen(event, [this, handler](const Args& args) { (static_cast<Panel*>(this)->*handler)(args); });
    }
    /// For the event that is named after a message and brings it: `On<G2C_ChatData>([this](const auto& line) { … })`.
    template <IsMessage Message>
    void On(std::function<void(const Message&)> take)
    {
        Listen(std::string(Message::Type.name),
               [take](const Args& args) { take(*args.Get<SharedMessage>(0).Get<Message>()); });
    }
    template <class Panel, IsMessage Message>
    void On(void (Panel::*handler)(const Message&))
    {
        On<Message>([this, handler](const Message& message) { (static_cast<Panel*>(this)->*handler)(message); });
    }
    /// Runs in every frame while the window is open.
    template <class Panel>
    void EachFrame(void (Panel::*step)())
    {
        if (IsAlive()) mUiPlane->OnFrame = [this, step] { (static_cast<Panel*>(this)->*step)(); };
    }

    UIPlaneComponent* mUiPlane = nullptr;

private:
    friend class UIPlaneComponent;

    void Listen(const std::string& event, AnyCallEvent listener);
    void OnceAgreed(int32_t request, bool closesAll);
    void End();

    int32_t lastRequest = 0;                         // behind which the window closes
    std::map<const MessageType*, int32_t> questions; // the last that it has asked for such an answer
};

/// The panel classes of the loaded modules, by name. A newer module's classes take the older one's place.
class Panels
{
public:
    using Factory = std::shared_ptr<HotfixComponent> (*)();

    static bool Register(std::string_view name, Factory factory);
    /// None when no loaded module has such a class.
    static std::shared_ptr<HotfixComponent> Make(std::string_view name);
    static std::vector<std::string> Names();
};

/// Lets windows find the panel by its class name; stands in its .cpp.
#define PANEL(CLASS)                                                                                                   \
    [[maybe_unused]] static const bool CLASS##IsKnown =                                                                \
        Panels::Register(#CLASS, []() -> std::shared_ptr<HotfixComponent> { return std::make_shared<CLASS>(); });
