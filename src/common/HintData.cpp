/*
 * Opens the confirmation panel and hands it the question as shared, read-only data.
 */
#include "common/HintData.h"

#include "framework/SceneManager.h"

void HintData::Ask(HintData question)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/SecondTimeConfirmPanel", WT_NoClose,
                                        {std::make_shared<const HintData>(std::move(question))});
}
