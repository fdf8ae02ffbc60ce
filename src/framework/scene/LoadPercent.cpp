/*
 * Records the progress of a piece of work and passes it up a chain of parents. Each record holds a
 * value of its own and a weight in its parent; a change travels up as a difference, so several
 * branches can add to one parent in any order. Descriptions, phases and errors climb the same
 * chain.
 */
#include "framework/scene/LoadPercent.h"

void LoadPercent::GoOn(float per, const std::string& dec, float time)
{
    // Must come before `pre` is overwritten, since the parent gets only the difference. With
    // weight 0.5, going from 0.2 to 0.6 adds 0.2 to the parent.
    if (mParent) mParent->GoOn(mParent->mPerDatas.pre + mRelativePer * (per - mPerDatas.pre), dec);
    mPerDatas.pre = per;
    mPerDatas.mTime = time;
    if (!dec.empty()) mPerDatas.dec = dec;
}

void LoadPercent::GoOn(const std::string& dec, int32_t steps)
{
    GoOn(mPerDatas.pre + mNextPer * static_cast<float>(steps), dec);
}

void LoadPercent::SetKD(const std::string& key, const std::string& dec)
{
    for (LoadPercent* record = this; record; record = record->mParent)
    {
        if (!key.empty()) record->mPerDatas.key = key;
        record->mPerDatas.dec = dec;
    }
}

void LoadPercent::SetTimece(int32_t count)
{
    // Four items make a step of 0.25; zero items keep the step as it was.
    if (count != 0) mNextPer = 1 / static_cast<float>(count);
}

void LoadPercent::SetError(const std::string& error)
{
    for (LoadPercent* record = this; record; record = record->mParent) record->AddError(1, error);
}

void LoadPercent::Over(const std::string& dec, int32_t errorNum, const std::string& errorDec)
{
    GoOn(1, dec);
    IsOver = true;
    AddError(errorNum, errorDec);
    if (mParent) mParent->AddError(ErrorNum, ErrorDec);
    if (OnOver) OnOver(*this);
}

std::unique_ptr<LoadPercent> LoadPercent::CreateBranch(float share, bool absolute)
{
    auto branch = std::make_unique<LoadPercent>();
    branch->mParent = this;
    // A relative share is fixed now: at 0.2, a share of 0.5 weighs 0.8 * 0.5 = 0.4, however far
    // the parent moves later.
    branch->mRelativePer = absolute ? share : (1 - mPerDatas.pre) * share;
    return branch;
}

std::vector<std::unique_ptr<LoadPercent>> LoadPercent::CreateBranchs(int32_t count, float share, bool absolute)
{
    std::vector<std::unique_ptr<LoadPercent>> branches;
    // The parent doesn't move in this loop, so all get the same weight.
    for (int32_t i = 0; i < count; ++i) branches.push_back(CreateBranch(share / static_cast<float>(count), absolute));
    return branches;
}

LoadPercent& LoadPercent::GetNonePrecent()
{
    static LoadPercent Main;
    Main.mPerDatas = {};
    return Main;
}

void LoadPercent::AddError(int32_t count, const std::string& text)
{
    ErrorNum += count;
    if (!text.empty()) ErrorDec += "\n" + text;
}
