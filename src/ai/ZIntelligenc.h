/*
 * Breeds genomes by generations. CreateGene fills the population and measures it; each round of
 * EvolveGenes then keeps the fittest, draws parents with a chance in proportion to their fitness,
 * and fills the remaining places with their crossed and mutated children. Fitness is measured
 * before the draw and again after it, so the getters speak of the present generation.
 */
#pragma once

#include "ai/Genes.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace ZModel
{
class ZBaseIntelligence
{
};

/// A population that breeds towards what its fitness function rewards. A child that isn't crossed is its parent, so one
/// genome can stand in it several times.
template <class T>
class ZIntelligenc final : public ZBaseIntelligence
{
public:
    using Genome = std::shared_ptr<T>;

    explicit ZIntelligenc(Dice dice = {}) : dice(dice) {}

    void CreateGene(int32_t maxGeneNum, int32_t maxElementNum, int32_t elementTypeNum, typename T::Fitness fitness,
                    const std::function<void(int32_t index, T& genome)>& setUp = {})
    {
        mMaxGenesNum = maxGeneNum;
        mMaxElementNum = maxElementNum;
        mElementTypeNum = elementTypeNum;
        for (int32_t i = 0; i < maxGeneNum; ++i)
        {
            T& genome = *mGenes.emplace_back(std::make_shared<T>());
            // Init draws the first genes, so the dice and the set-up have to come before it.
            genome.dice = dice;
            if (setUp) setUp(i, genome);
            genome.Init(i, maxGeneNum, maxElementNum, elementTypeNum, fitness);
        }
        UpdateGenesFit();
    }

    /// Throws when there is nobody to breed.
    void EvolveGenes(int32_t num)
    {
        for (int32_t i = 0; i < num; ++i) UpdateEvolveGenes();
    }
    int32_t GetEvolveNum() const { return mEvolveNum; }
    const std::vector<Genome>& GetGenes() const { return mGenes; }
    /// None when no fitness is above 0.
    Genome GetBestFit() const
    {
        // Rank turns a NaN into minus infinity, which keeps the comparison a proper order. Among
        // equals the earliest wins.
        const auto best = std::ranges::max_element(mGenes, {}, Rank);
        return best != mGenes.end() && Rank(*best) > 0 ? *best : nullptr;
    }

    std::vector<Genome> mGenes;
    int32_t mElementTypeNum = 0, mMaxElementNum = 0, mMaxGenesNum = 0;
    float mAllFit = 0;
    // Starts at 1, so it reads 4 after three rounds.
    int32_t mEvolveNum = 1;

private:
    /// A fitness that is no number comes last.
    static float Rank(const Genome& genome) { return std::max(-std::numeric_limits<float>::infinity(), genome->mFit); }

    void UpdateGenesFit()
    {
        mAllFit = 0;
        for (const Genome& genome : mGenes) mAllFit += genome->UpdateFit();
    }

    void UpdateEvolveGenes()
    {
        if (mGenes.empty()) throw std::logic_error("an empty population can't evolve");
        UpdateGenesFit();
        std::vector<Genome> next = mGenes;
        std::ranges::stable_sort(next, std::greater(), Rank);
        // One in a hundred and one more: 250 genomes keep 3, and fewer than 100 keep 1.
        next.resize(mGenes.size() / 100 + 1); // the elite
        while (next.size() < mGenes.size())
        {
            const Genome mother = RouletteWheel(dice.between(0, mAllFit));
            const Genome father = RouletteWheel(dice.between(0, mAllFit));
            for (Genome& child : GetNewChildGenes(mother, father)) next.push_back(std::move(child));
        }
        // Children come in pairs and can overshoot: a population of 4 grows from 1 to 3 to 5 and
        // is cut back to 4.
        next.resize(std::min<size_t>(next.size(), mMaxGenesNum));
        mGenes = std::move(next);
        UpdateGenesFit();
        ++mEvolveNum;
    }

    Genome RouletteWheel(float fit) const
    {
        // Each genome takes up as much of the wheel as its fitness. With 1, 3 and 6, a draw of 3.5
        // falls to 2.5 and then to -0.5, which picks the second.
        for (const Genome& genome : mGenes)
            if ((fit -= genome->mFit) <= 0) return genome;
        return mGenes.back(); // rounding has left a rest
    }

    std::array<Genome, 2> GetNewChildGenes(const Genome& mother, const Genome& father) const
    {
        // Both children share the cut, so with one-point crossing they complement each other: AAAA
        // and BBBB cut at 1 give ABBB and BAAA.
        const int32_t cut = dice.whole(0, static_cast<int32_t>(mother->_Code.size()));
        const auto childOf = [&](const Genome& first, const Genome& second)
        {
            // Crosses in 70 of 100 cases. A genome class without a crossing returns null, which is
            // treated like no crossing.
            const Genome crossed = dice.whole(0, 100) < 70 ? first->GetCrossGenes(*second, cut) : nullptr;
            const Genome& child = crossed ? crossed : first;
            for (int32_t i = 0; i < std::ssize(child->_Code); ++i)
                if (dice.whole(0, 1000) == 100) child->ChangeGenes(i);
            // A crossed child has no fitness function until now. This follows the mutation because
            // a net's genome loads its weights from the final genes here.
            child->CopyData(*first);
            return child;
        };
        return {childOf(mother, father), childOf(father, mother)};
    }

    Dice dice;
};
} // namespace ZModel
