#pragma once

#include "ai/ZIntelligenc.h"

// A toolkit for learning and breeding. The game itself uses nothing of this folder.

/// Populations that are ready to evolve, of `maxGeneNum` genomes each.
namespace ZModel::NeuralAlgorithm
{
/// Strings of `maxElementNum` values from 0 to below `elementTypeNum`.
ZIntelligenc<GeneData> CreateNormalGene(int32_t maxGeneNum, int32_t maxElementNum, int32_t elementTypeNum,
                                        GeneData::Fitness fitness, Dice dice = {});
/// Orders of the numbers from 0 to below `elementTypeNum`.
ZIntelligenc<GeneOnlyData> CreateOnlyGene(int32_t maxGeneNum, int32_t elementTypeNum, GeneOnlyData::Fitness fitness,
                                          Dice dice = {});
/// Nets of that shape.
ZIntelligenc<UnLearnNeural> CreateUnLearnNeural(int32_t maxGeneNum, int32_t intputNum, int32_t outputNum,
                                                int32_t layerNum, int32_t neuralNum, UnLearnNeural::Fitness fitness,
                                                Dice dice = {});
} // namespace ZModel::NeuralAlgorithm
