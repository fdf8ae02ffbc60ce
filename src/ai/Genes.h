#pragma once

#include "ai/Dice.h"
#include "ai/ZNeuralNet.h"

#include <functional>
#include <memory>
#include <vector>

/// The kinds of genome that a population can consist of.
namespace ZModel
{
/// T is the genome's own class.
template <class T>
class baseGene
{
public:
    using Fitness = std::function<float(T& genome)>;

    virtual ~baseGene() = default;

    void Init(int32_t id, int32_t maxGeneNum, int32_t maxElementNum, int32_t elementTypeNum, Fitness fitness)
    {
        mId = id;
        mMaxGeneNum = maxGeneNum;
        mMaxElementNum = maxElementNum;
        mElementTypeNum = elementTypeNum;
        mCallBack = std::move(fitness);
        InitData();
    }
    void SetFit(float fit) { mFit = fit < 0 ? 0.0001f : fit; }
    float GetFit() const { return mFit; }
    float UpdateFit() { return mCallBack ? mFit = mCallBack(static_cast<T&>(*this)) : mFit; }

    /// All but the genes and the fitness. The mother may be the genome itself.
    virtual void CopyData(const T& mother)
    {
        mId = mother.mId;
        mMaxGeneNum = mother.mMaxGeneNum;
        mMaxElementNum = mother.mMaxElementNum;
        mElementTypeNum = mother.mElementTypeNum;
        mCallBack = mother.mCallBack;
    }
    virtual void InitData() {}
    virtual std::shared_ptr<T> GetCrossGenes(const T& /*other*/, int32_t /*index*/) const { return nullptr; }
    /// Mutates one gene.
    virtual void ChangeGenes(int32_t /*index*/) {}

    std::vector<int32_t> _Code;  // the genes
    int32_t mMaxGeneNum = 0;     // of its population
    int32_t mMaxElementNum = 0;  // genes
    int32_t mElementTypeNum = 0; // values that a gene can have
    int32_t mId = 0;             // its ancestor's place in the first population
    float mFit = 0;
    Fitness mCallBack;
    Dice dice;

protected:
    /// A child that can mutate: so far it has all genes of this one.
    std::shared_ptr<T> Bud() const
    {
        auto child = std::make_shared<T>();
        child->_Code = _Code;
        child->mElementTypeNum = mElementTypeNum;
        child->dice = dice;
        return child;
    }
};

/// A string of values, crossed at one point.
template <class T>
class GeneDataTemplate : public baseGene<T>
{
public:
    void InitData() override
    {
        for (int32_t i = 0; i < this->mMaxElementNum; ++i) this->_Code.push_back(AnyGene());
    }
    std::shared_ptr<T> GetCrossGenes(const T& other, int32_t index) const override
    {
        std::shared_ptr<T> child = this->Bud();
        for (size_t i = std::max(index, 0); i < child->_Code.size(); ++i) child->_Code[i] = other._Code.at(i);
        return child;
    }
    void ChangeGenes(int32_t index) override { this->_Code.at(index) = AnyGene(); }

protected:
    virtual int32_t AnyGene() const { return this->dice.whole(0, this->mElementTypeNum); }
};

class GeneData final : public GeneDataTemplate<GeneData>
{
};

/// An order of the values, each of which it has once.
class GeneOnlyData final : public baseGene<GeneOnlyData>
{
public:
    void InitData() override;
    std::shared_ptr<GeneOnlyData> GetCrossGenes(const GeneOnlyData& other, int32_t index) const override;
    void ChangeGenes(int32_t index) override;
};

/// The weights of a net, which is bred instead of trained.
class UnLearnNeural final : public GeneDataTemplate<UnLearnNeural>
{
public:
    void CreateNet(int32_t intputNum, int32_t outputNum, int32_t layerNum, int32_t neuralNum);
    void CopyData(const UnLearnNeural& mother) override;
    void InitData() override;
    /// Gives the net the weights that the genes stand for.
    void _UpdateNeural();

    ZNeuralNet mNeuralNet;

private:
    int32_t AnyGene() const override;
};
} // namespace ZModel
