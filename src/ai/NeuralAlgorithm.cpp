/*
 * Each function builds a population with the given dice, fills it through CreateGene and returns
 * it with its first fitness already measured. They differ only in the genome and in what fixes its
 * length.
 */
#include "ai/NeuralAlgorithm.h"

namespace ZModel::NeuralAlgorithm
{
ZIntelligenc<GeneData> CreateNormalGene(int32_t maxGeneNum, int32_t maxElementNum, int32_t elementTypeNum,
                                        GeneData::Fitness fitness, Dice dice)
{
    ZIntelligenc<GeneData> population(dice);
    population.CreateGene(maxGeneNum, maxElementNum, elementTypeNum, std::move(fitness));
    return population;
}

ZIntelligenc<GeneOnlyData> CreateOnlyGene(int32_t maxGeneNum, int32_t elementTypeNum, GeneOnlyData::Fitness fitness,
                                          Dice dice)
{
    ZIntelligenc<GeneOnlyData> population(dice);
    // The number of values is also the length, since an order holds each value once.
    population.CreateGene(maxGeneNum, elementTypeNum, elementTypeNum, std::move(fitness));
    return population;
}

ZIntelligenc<UnLearnNeural> CreateUnLearnNeural(int32_t maxGeneNum, int32_t intputNum, int32_t outputNum,
                                                int32_t layerNum, int32_t neuralNum, UnLearnNeural::Fitness fitness,
                                                Dice dice)
{
    ZIntelligenc<UnLearnNeural> population(dice);
    // The zeros go unused: a net's genome takes its length from its weights, which exist because
    // this set-up runs before Init.
    population.CreateGene(maxGeneNum, 0, 0, std::move(fitness), [&](int32_t, UnLearnNeural& genome)
                          { genome.CreateNet(intputNum, outputNum, layerNum, neuralNum); });
    return population;
}
} // namespace ZModel::NeuralAlgorithm
