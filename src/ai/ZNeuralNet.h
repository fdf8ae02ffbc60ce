#pragma once

#include "ai/Dice.h"

#include <span>
#include <vector>

namespace ZModel
{
/// A fully connected net of sigmoid neurons. One with a single hidden layer can learn by back-propagation. The game
/// itself uses nothing of this folder.
class ZNeuralNet
{
public:
    static constexpr double BISDP = -1; // what a neuron's last weight is multiplied by
    static constexpr float SIGMOID_DP = 1;
    static constexpr double MOMENTUM = 0.9;
    static constexpr double ERROR_THRESHOLD = 0.05; // of an epoch's sum of squared errors

    struct NeuralData
    {
        explicit NeuralData(int32_t inputs) : _Code(inputs + 1), mInputNum(inputs + 1), m_vecPrevUpdate(inputs + 1) {}
        /// Keeps the old weights when their number differs.
        void SetCode(std::span<const double> codes);

        std::vector<double> _Code; // a weight for each input, then the bias
        int32_t mInputNum;
        std::vector<double> m_vecPrevUpdate;
        double mActivation = 0;
        double m_dError = 0; // of output neurons
    };
    struct NeuralLayerData
    {
        int32_t GetWeightNum() const { return _intputNum + 1; } ///< of one neuron

        std::vector<NeuralData> mNeuralDataList;
        int32_t _intputNum = 0;
    };
    struct TrainData
    {
        std::vector<double> setIn, setOut;
    };

    /// With `layerNum` hidden layers of `neuralNum` neurons, and all weights 0.
    void CreateNet(int32_t intputNum, int32_t outputNum, int32_t layerNum, int32_t neuralNum);
    void CreateLearnNet(int32_t intputNum, int32_t outputNum, double learnRate, int32_t neuralNum);

    /// The outputs for these inputs. Throws when they are too few.
    std::vector<double> UpdateOne(const std::vector<double>& inputs);

    /// Learns from random weights until the error is small enough. False when it isn't after `mostEpochs`: the net then
    /// counts as untrained, and may try again.
    bool TrainNeural(std::span<const TrainData> data, int32_t mostEpochs = 100'000, const Dice& dice = {});
    void ResetCode(const Dice& dice = {});
    void NetworkTrainingEpoch(std::span<const TrainData> data);

    int32_t GetWeightNum() const;
    /// Layer by layer and neuron by neuron. Throws when they are too few.
    void SetWeights(std::span<const double> weights);
    double GetEndWights() const { return mNeuralLayerDataList.at(1).mNeuralDataList.at(3)._Code.at(9); }
    static double GetSigmoid(double netinput);

    std::vector<NeuralLayerData> mNeuralLayerDataList; // from the input side
    int32_t mIntputNum = 0, mOutputNum = 0, mLayerNum = 0, mNeuralNum = 0;
    double mLearningRate = 0;
    double mErrorSum = 9999;
    bool mTrained = false;
    int32_t mNumEpochs = 0;

private:
    /// Leaves each layer's outputs in `signals`.
    void Forward(std::span<const double> inputs);

    std::vector<std::vector<double>> signals;
};
} // namespace ZModel
