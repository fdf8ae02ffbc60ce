/*
 * A fully connected net whose weights are either handed over by SetWeights or learned by
 * TrainNeural through backpropagation. CreateNet or CreateLearnNet must lay out the layers first.
 * Forward then passes the inputs from layer to layer, leaving each layer's outputs in signals and
 * each neuron's own in mActivation, and training reads both to correct the weights. A neuron's
 * last weight is its bias, which is multiplied by the constant BISDP instead of an input.
 */
#include "ai/ZNeuralNet.h"

#include "engine/Log.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace ZModel
{
namespace
{
double WeightedSum(const double* weights, const double* inputs, size_t count)
{
    // Four sums side by side, so that no addition waits for the one before.
    double sums[4] = {};
    size_t i = 0;
    for (; i + 4 <= count; i += 4)
        for (size_t lane = 0; lane < 4; ++lane) sums[lane] += weights[i + lane] * inputs[i + lane];
    // What doesn't fill a group of four goes to the first sum: of 10 products, the last two.
    for (; i < count; ++i) sums[0] += weights[i] * inputs[i];
    return (sums[0] + sums[1]) + (sums[2] + sums[3]);
}

/// Moves each weight by `step` times its input, and by a share of its move before.
void Correct(ZNeuralNet::NeuralData& neuron, const double* __restrict inputs, double step)
{
    // __restrict promises the compiler that weights, moves and inputs don't overlap, so the inputs
    // must never point into the neuron's own vectors.
    double* __restrict const weights = neuron._Code.data();
    double* __restrict const moves = neuron.m_vecPrevUpdate.data();
    const auto move = [&](size_t i, double change)
    {
        weights[i] += change + ZNeuralNet::MOMENTUM * moves[i];
        // Remembers the change without its momentum share, so each correction is echoed just once,
        // in the next move.
        moves[i] = change;
    };
    const size_t bias = neuron._Code.size() - 1;
    for (size_t i = 0; i < bias; ++i) move(i, step * inputs[i]);
    move(bias, step * ZNeuralNet::BISDP);
}
} // namespace

void ZNeuralNet::NeuralData::SetCode(std::span<const double> codes)
{
    // A list of the wrong length is logged and dropped, and the neuron keeps its former weights.
    if (std::ssize(codes) != mInputNum) return Log::Error("NeralData----编码数量对不上");
    _Code.assign(codes.begin(), codes.end());
}

void ZNeuralNet::CreateNet(int32_t intputNum, int32_t outputNum, int32_t layerNum, int32_t neuralNum)
{
    if (std::min({intputNum, outputNum, neuralNum}) < 0) throw std::invalid_argument("a net of less than nothing");
    mIntputNum = intputNum;
    mOutputNum = outputNum;
    mLayerNum = layerNum;
    mNeuralNum = neuralNum;

    // Holds the width of the layer before. With 3 inputs, one hidden layer of 4 and 2 outputs,
    // four neurons read 3 values each and then two read 4 each. With no hidden layers the outputs
    // read the inputs directly. Layers are appended to those already there.
    int32_t inputs = intputNum;
    const auto addLayer = [&](int32_t neurons)
    {
        mNeuralLayerDataList.push_back({std::vector(neurons, NeuralData(inputs)), inputs});
        inputs = neurons;
    };
    for (int32_t i = 0; i < layerNum; ++i) addLayer(neuralNum);
    addLayer(outputNum);
}

void ZNeuralNet::CreateLearnNet(int32_t intputNum, int32_t outputNum, double learnRate, int32_t neuralNum)
{
    mTrained = false;
    mNumEpochs = 0;
    mErrorSum = 9999;
    mLearningRate = learnRate;
    // One hidden layer, because NetworkTrainingEpoch takes no other shape.
    CreateNet(intputNum, outputNum, 1, neuralNum);
}

double ZNeuralNet::GetSigmoid(double netinput)
{
    // Squeezes any sum into the range from 0 to 1; a sum of 0 gives 0.5.
    return 1 / (1 + std::exp(-static_cast<float>(netinput) / SIGMOID_DP));
}

void ZNeuralNet::Forward(std::span<const double> inputs)
{
    // Sized before the loop, because inputs comes to point into these vectors and growing the
    // outer one could move them.
    signals.resize(mNeuralLayerDataList.size());
    for (auto outputs = signals.begin(); NeuralLayerData & layer : mNeuralLayerDataList)
    {
        if (std::ssize(inputs) < layer._intputNum) throw std::out_of_range("too few inputs for the net");
        outputs->resize(layer.mNeuralDataList.size());
        for (auto output = outputs->begin(); NeuralData & neuron : layer.mNeuralDataList)
            *output++ = neuron.mActivation = GetSigmoid(
                WeightedSum(neuron._Code.data(), inputs.data(), layer._intputNum) + neuron._Code.back() * BISDP);
        // This layer's outputs are the next one's inputs.
        inputs = *outputs++;
    }
}

std::vector<double> ZNeuralNet::UpdateOne(const std::vector<double>& inputs)
{
    Forward(inputs);
    return signals.empty() ? std::vector<double>() : signals.back();
}

bool ZNeuralNet::TrainNeural(std::span<const TrainData> data, int32_t mostEpochs, const Dice& dice)
{
    // A net that has converged keeps its weights, whatever data comes. Otherwise training starts
    // over from random weights, so nothing is carried on from an attempt that failed.
    if (mTrained) return true;
    ResetCode(dice);
    for (mNumEpochs = 0; !mTrained && mNumEpochs < mostEpochs; ++mNumEpochs)
    {
        NetworkTrainingEpoch(data);
        // The error is the sum over all examples and outputs, not a mean, so more examples make
        // the threshold harder to reach.
        mTrained = mErrorSum <= ERROR_THRESHOLD;
    }
    if (!mTrained)
        Log::Warning(fmt::format("the net didn't converge: error {} after {} epochs", mErrorSum, mNumEpochs));
    return mTrained;
}

void ZNeuralNet::ResetCode(const Dice& dice)
{
    for (NeuralLayerData& layer : mNeuralLayerDataList)
        for (NeuralData& neuron : layer.mNeuralDataList)
            for (double& weight : neuron._Code) weight = dice.between(-1, 1);
}

void ZNeuralNet::NetworkTrainingEpoch(std::span<const TrainData> data)
{
    if (mNeuralLayerDataList.size() != 2 || mOutputNum == 0)
    {
        Log::Error("训练发生了错误");
        throw std::logic_error("only a net with outputs and one hidden layer can be trained");
    }
    std::vector<NeuralData>& hidden = mNeuralLayerDataList[0].mNeuralDataList;
    std::vector<NeuralData>& outputs = mNeuralLayerDataList[1].mNeuralDataList;
    mErrorSum = 0;
    for (const TrainData& example : data)
    {
        // Checked up front, since the loop below steps through the targets without looking for
        // their end.
        if (example.setOut.size() < outputs.size()) throw std::out_of_range("too few targets for the net");
        Forward(example.setIn);
        for (auto target = example.setOut.begin(); NeuralData & neuron : outputs)
        {
            const double miss = *target++ - neuron.mActivation;
            // The miss times the slope of the sigmoid: a target of 1 and an output of 0.5 give 0.5
            // * 0.5 * 0.5 = 0.125. Weights are corrected after each example, not once per epoch.
            neuron.m_dError = miss * neuron.mActivation * (1 - neuron.mActivation);
            Correct(neuron, signals[0].data(), neuron.m_dError * mLearningRate);
            // Squared, so that misses above and below don't cancel out.
            mErrorSum += miss * miss;
        }
        // The hidden layer comes second because its blame is made of the outputs' m_dError. Weight
        // j of an output is the one that reads hidden neuron j.
        for (size_t j = 0; j < hidden.size(); ++j)
        {
            double blame = 0; // by the weights as they are now
            for (const NeuralData& output : outputs) blame += output.m_dError * output._Code[j];
            const double activation = hidden[j].mActivation;
            Correct(hidden[j], example.setIn.data(), blame * activation * (1 - activation) * mLearningRate);
        }
    }
}

int32_t ZNeuralNet::GetWeightNum() const
{
    int32_t count = 0;
    for (const NeuralLayerData& layer : mNeuralLayerDataList)
        count += static_cast<int32_t>(layer.mNeuralDataList.size()) * layer.GetWeightNum();
    return count;
}

void ZNeuralNet::SetWeights(std::span<const double> weights)
{
    // Tested before anything is written, so a short list leaves the net as it was. Weights are
    // dealt out layer by layer and neuron by neuron, and a surplus is ignored.
    if (std::ssize(weights) < GetWeightNum()) throw std::out_of_range("too few weights for the net");
    for (NeuralLayerData& layer : mNeuralLayerDataList)
        for (NeuralData& neuron : layer.mNeuralDataList)
        {
            neuron.SetCode(weights.first(layer.GetWeightNum()));
            weights = weights.subspan(layer.GetWeightNum());
        }
}
} // namespace ZModel
