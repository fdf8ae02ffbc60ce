/*
 * Two genomes get their behaviour here: an order of distinct values, whose crossing and mutation
 * only swap values so that none is lost or doubled, and a net whose weights are bred as whole
 * numbers. For the net, the genes are the source and the weights are derived, so _UpdateNeural has
 * to run after the genes change.
 */
#include "ai/Genes.h"

#include <algorithm>
#include <numeric>

namespace ZModel
{
namespace
{
// A gene of 25'000 is a weight of 0.25.
constexpr int32_t genesPerWeight = 100'000;
}

void GeneOnlyData::InitData()
{
    std::vector<int32_t> pool(std::max(mElementTypeNum, 0));
    std::iota(pool.begin(), pool.end(), 0);
    while (!pool.empty())
    {
        const auto drawn = pool.begin() + dice.whole(0, static_cast<int32_t>(pool.size()));
        _Code.push_back(*drawn);
        pool.erase(drawn);
    }
}

std::shared_ptr<GeneOnlyData> GeneOnlyData::GetCrossGenes(const GeneOnlyData& other, int32_t index) const
{
    const auto length = static_cast<int32_t>(_Code.size());
    const int32_t end = dice.whole(0, length);
    std::shared_ptr<GeneOnlyData> child = Bud();
    // Between the two points, the values that the parents have in the same place change places.
    for (int32_t i = std::min(end, index); i < std::min(std::max(end, index), length); ++i)
    {
        const int32_t own = _Code.at(i), others = other._Code.at(i);
        // With own 0 1 2 and others 1 2 0, the first place swaps 0 and 1 throughout the child,
        // giving 1 0 2: still each value once.
        for (int32_t& gene : child->_Code) gene = gene == own ? others : gene == others ? own : gene;
    }
    return child;
}

void GeneOnlyData::ChangeGenes(int32_t index)
{
    std::swap(_Code.at(index), _Code[dice.whole(0, static_cast<int32_t>(_Code.size()))]);
}

void UnLearnNeural::CreateNet(int32_t intputNum, int32_t outputNum, int32_t layerNum, int32_t neuralNum)
{
    // ZNeuralNet::CreateNet appends layers, so it must start from an empty net.
    mNeuralNet = {};
    mNeuralNet.CreateNet(intputNum, outputNum, layerNum, neuralNum);
}

void UnLearnNeural::CopyData(const UnLearnNeural& mother)
{
    baseGene::CopyData(mother);
    const ZNeuralNet& shape = mother.mNeuralNet;
    // The sizes go by value, as the mother may be this very genome, whose net is cleared.
    CreateNet(shape.mIntputNum, shape.mOutputNum, shape.mLayerNum, shape.mNeuralNum);
    _UpdateNeural();
}

void UnLearnNeural::InitData()
{
    // The net's shape sets the number of genes, so CreateNet must come first.
    for (int32_t left = mNeuralNet.GetWeightNum(); left > 0; --left) _Code.push_back(AnyGene());
    _UpdateNeural();
}

void UnLearnNeural::_UpdateNeural()
{
    std::vector<double> weights;
    for (const int32_t gene : _Code) weights.push_back(static_cast<double>(gene) / genesPerWeight);
    mNeuralNet.SetWeights(weights);
}

int32_t UnLearnNeural::AnyGene() const { return dice.whole(-genesPerWeight, genesPerWeight); }
} // namespace ZModel
