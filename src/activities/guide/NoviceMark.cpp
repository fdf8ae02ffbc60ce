/*
 * Keeps the list of marks by id: a mark enters it on start and leaves it on destruction.
 */
#include "activities/guide/NoviceMark.h"

COMPONENT(NoviceMark)

std::map<std::string, Handle<NoviceMark>> NoviceMark::mNoviceMarks;

void NoviceMark::SetMarkID(const std::string& id)
{
    mNoviceMarks.erase(mMarkID);
    if (!id.empty()) mNoviceMarks[mMarkID = id] = this;
}

void NoviceMark::SetMarkIDAdd(const std::string& id)
{
    std::string free = id;
    // With "Buy" and "Buy#1" taken, the result is "Buy#2". The search stops at #100, which is used
    // without a further check.
    for (int number = 1; number <= 100 && mNoviceMarks.contains(free); ++number)
        free = fmt::format("{}#{}", id, number);
    SetMarkID(free);
}
