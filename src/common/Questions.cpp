/*
 * Hands a question to its window. Each Ask binds the callbacks to the asker, so that an answer
 * after he is gone reaches nobody, then moves the question into shared constant data for the
 * panel. HintData alone goes through a routine that waits until its panel is free.
 */
#include "common/Questions.h"

#include "framework/window/SceneManager.h"

#include <memory>

namespace
{
template <class... Values>
void EndWith(const Owner& owner, std::function<void(Values...)>& call)
{
    // An empty callback stays empty: a HintData without mConfirm can't be agreed to, and a wrapper
    // would look like one.
    if (call) call = WhileAlive(owner, std::move(call));
}

template <class Question>
void Open(const std::string& panel, Question question)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/" + panel, WT_NoClose,
                                        {std::make_shared<const Question>(std::move(question))});
}

Routine AskInTurn(HintData question)
{
    while (SceneManager::Instance().GetActiveWindos("UIPanel/QPH/SecondTimeConfirmPanel")) co_await NextFrame();
    Open("SecondTimeConfirmPanel", std::move(question));
}
} // namespace

void HintData::Ask(Owner owner, HintData question)
{
    EndWith(owner, question.mConfirm);
    EndWith(owner, question.mCloseAction);
    question.asker = owner;
    Routines::Start(owner, AskInTurn(std::move(question)), "HintData");
}

void BarTool::Ask(Owner owner, BarTool question)
{
    EndWith(owner, question.mAction);
    Open("BarToolPanel", std::move(question));
}

void UseItemBarData::Ask(Owner owner, UseItemBarData question)
{
    EndWith(owner, question.mAction);
    Open("UseItemNumblePanel", std::move(question));
}

void BarItemBtn::Ask(Owner owner, BarItemBtn menu, const std::string& panel)
{
    // The open menu goes first, so that the new one takes its place.
    SceneManager::Instance().CloseWindos("UIPanel/QPH/" + panel);
    EndWith(owner, menu.mAction);
    EndWith(owner, menu.mRefurbishAction);
    Open(panel, std::move(menu));
}

void TempBagNeedData::Ask(Owner owner, TempBagNeedData question)
{
    EndWith(owner, question.mAction);
    EndWith(owner, question.mActionble);
    Open("TempBagShopPanel", std::move(question));
}
