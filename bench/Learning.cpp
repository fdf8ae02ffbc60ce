// An epoch of back-propagation with momentum over 200 examples, 32 inputs, 32 hidden neurons and 8 outputs: ours, and
// FANN's in the same precision.
#include "ai/ZNeuralNet.h"

#include <benchmark/benchmark.h>
#include <doublefann.h>

namespace
{
constexpr int examples = 200, inputs = 32, hidden = 32, outputs = 8;

// Seeding with 1 on entry makes each call return the same examples, so both benchmarks learn from
// equal data.
std::vector<ZModel::ZNeuralNet::TrainData> Examples()
{
    Random::Seed(1);
    std::vector<ZModel::ZNeuralNet::TrainData> data(examples);
    for (auto& [in, out] : data)
    {
        for (int i = 0; i < inputs; ++i) in.push_back(Random::Value());
        // Output i is 1 if input i is greater than input i + 8, else 0: inputs of 0.7 at 0 and 0.2
        // at 8 give a first output of 1. Inputs 16 to 31 have no say in the answers.
        for (int i = 0; i < outputs; ++i) out.push_back(in[i] > in[i + outputs]);
    }
    return data;
}

void ByUs(benchmark::State& state)
{
    const auto data = Examples();
    ZModel::ZNeuralNet net;
    net.CreateLearnNet(inputs, outputs, 0.1, hidden);
    net.ResetCode();
    for (auto _ : state) net.NetworkTrainingEpoch(data);
}
BENCHMARK(ByUs);

void ByFann(benchmark::State& state)
{
    fann_train_data* data = fann_create_train(examples, inputs, outputs);
    // `i` moves on in the second copy, so the inputs have to be copied before the outputs.
    for (int i = 0; const auto& [in, out] : Examples())
    {
        std::copy(in.begin(), in.end(), data->input[i]);
        std::copy(out.begin(), out.end(), data->output[i++]);
    }
    fann* net = fann_create_standard(3, inputs, hidden, outputs);
    fann_set_activation_function_hidden(net, FANN_SIGMOID);
    fann_set_activation_function_output(net, FANN_SIGMOID);
    fann_set_train_error_function(net, FANN_ERRORFUNC_LINEAR);
    // Incremental training changes the weights after each example, not once for the whole epoch.
    fann_set_training_algorithm(net, FANN_TRAIN_INCREMENTAL);
    fann_set_learning_rate(net, 0.1f);
    fann_set_learning_momentum(net, 0.9f);
    fann_randomize_weights(net, -1, 1);
    for (auto _ : state) fann_train_epoch(net, data);
    fann_destroy(net);
    fann_destroy_train(data);
}
BENCHMARK(ByFann);
} // namespace

BENCHMARK_MAIN();
