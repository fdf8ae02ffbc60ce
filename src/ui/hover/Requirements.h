#pragma once

#include "records/Amounts.h"
#include "records/tables/Buildings.h"
#include "records/tables/Unions.h"
#include "records/tables/Units.h"

#include <string>
#include <vector>

/// One thing that a work of the territory wants.
struct Requirement
{
    std::string text; // what, and how much of it; when it lacks, behind what there is of it
    bool isMet = true;
    std::string refusal{}; // what the player reads when he tries all the same; empty where only the server says no
};

/// All that the next level of a building, a study or a drill wants, the player's or his union's. Tooltips list it, with
/// what lacks in red; a refusal names the first that lacks.
struct Requirements : std::vector<Requirement>
{
    /// What opens a study or a drill at all.
    static Requirements ToUnlock(const std::vector<Params>& buildings, const std::vector<Params>& technologies);
    /// `ingots` take the place of the gold where there are very many already.
    static Requirements Of(const BuildingLvProperty& next, int32_t ingots = 0);
    static Requirements Of(const TechnologyProperty& study);
    static Requirements Of(const Soldier_DrillProperty& drill);
    static Requirements Of(const Union_BuildinsProperty& next);
    static Requirements Of(const uniontechnologyProperty& next);
    /// For a member to learn what his union knows.
    static Requirements ToLearn(const uniontechnologyProperty& next, int32_t known);

    std::string Refusal() const;
    std::string Lines() const;

private:
    /// In the text, {0} is how many there are of what is wanted.
    void Add(const char* text, int64_t held, int64_t wanted);
    void AddUnionHalls(const std::vector<Params>& halls);
    void AddPrice(int32_t gold, const char* refusal, const Amounts& goods);
};
