/*
 * Tests the neural net and the breeding of genomes. The net has to weigh, learn and give up;
 * populations have to find the best genome, keep the fittest and carry their genes over into nets.
 * Several tests seed the random numbers or put in dice with fixed answers, so that their outcome
 * repeats.
 */
#include "ai/NeuralAlgorithm.h"

#include <gmock/gmock.h>

namespace ZModel
{
namespace
{
// Inputs that differ give 1, equal ones 0. No single layer can separate these four, so a net needs
// a hidden layer to learn them.
const std::vector<ZNeuralNet::TrainData> exclusiveOr = {{{0, 0}, {0}}, {{0, 1}, {1}}, {{1, 0}, {1}}, {{1, 1}, {0}}};

// Counts the genes that equal their own index: {0, 2, 2} gives 2.
float InPlace(const std::vector<int32_t>& genes)
{
    float count = 0;
    for (int32_t i = 0; i < std::ssize(genes); ++i) count += genes[i] == i;
    return count;
}
} // namespace

TEST(NeuralNetTest, WeighsItsInputsAgainstTheBias)
{
    ZNeuralNet net;
    net.CreateNet(2, 1, 0, 3);
    net.SetWeights(std::vector<double>{1, 3, 2});
    // The last weight is the bias and is subtracted: 2 * 1 + 1 * 3 - 2 = 3, which then goes
    // through the sigmoid.
    EXPECT_FLOAT_EQ(net.UpdateOne({2, 1})[0], 1 / (1 + std::exp(-3.0f)));
    EXPECT_THROW(net.UpdateOne({1}), std::out_of_range);
    EXPECT_THROW(net.SetWeights(std::vector<double>{1, 1}), std::out_of_range);
    EXPECT_THROW(net.TrainNeural(exclusiveOr), std::logic_error) << "it has no hidden layer";
}

TEST(NeuralNetTest, LearnsExclusiveOr)
{
    Random::Seed(1);
    ZNeuralNet net;
    net.CreateLearnNet(2, 1, 0.5, 4);
    ASSERT_TRUE(net.TrainNeural(exclusiveOr));
    for (const auto& [inputs, wanted] : exclusiveOr) EXPECT_NEAR(net.UpdateOne(inputs)[0], wanted[0], 0.25);

    // Training a net that has already learned must not move its weights, so the outputs are
    // compared exactly.
    const std::vector<double> before = net.UpdateOne({0, 1});
    net.TrainNeural(exclusiveOr);
    EXPECT_EQ(net.UpdateOne({0, 1}), before);
}

TEST(NeuralNetTest, GivesUpOnWhatItCannotLearn)
{
    ZNeuralNet net;
    net.CreateLearnNet(1, 1, 0.5, 2);
    // The same input is wanted as 0 and as 1, so no weights can satisfy both, and training has to
    // stop at the limit of 200 epochs.
    EXPECT_FALSE(net.TrainNeural(std::vector<ZNeuralNet::TrainData>{{{1}, {0}}, {{1}, {1}}}, 200));
    EXPECT_EQ(net.mNumEpochs, 200);
    EXPECT_FALSE(net.mTrained);
}

TEST(BreedingTest, FindsTheBestString)
{
    Random::Seed(1);
    // Each further gene in its place doubles the fitness, from 1 up to 2^6 = 64, so that better
    // genomes stand out clearly.
    auto population = NeuralAlgorithm::CreateNormalGene(100, 6, 6, [](GeneData& genome)
                                                        { return std::pow(2.0f, InPlace(genome._Code)); });
    population.EvolveGenes(60);
    EXPECT_THAT(population.GetBestFit()->_Code, testing::ElementsAre(0, 1, 2, 3, 4, 5));
    EXPECT_EQ(population.GetGenes().size(), 100u);
    // The count is one above the 60 rounds that were asked for.
    EXPECT_EQ(population.GetEvolveNum(), 61);
}

TEST(BreedingTest, FindsTheBestOrderAmongOrders)
{
    Random::Seed(1);
    const auto fitness = [](GeneOnlyData& genome)
    {
        // Checked at each evaluation: crossing and mutation may only reorder the numbers, never
        // lose or double one.
        EXPECT_THAT(genome._Code, testing::UnorderedElementsAre(0, 1, 2, 3, 4));
        return std::pow(2.0f, InPlace(genome._Code));
    };
    auto population = NeuralAlgorithm::CreateOnlyGene(40, 5, fitness);
    population.EvolveGenes(20);
    EXPECT_THAT(population.GetBestFit()->_Code, testing::ElementsAre(0, 1, 2, 3, 4));
}

TEST(BreedingTest, KeepsTheFittestHoweverCloseTheOthersAre)
{
    ZIntelligenc<GeneData> population(Dice{.whole = [](int32_t from, int32_t) { return from; }});
    // Genome 7 leads by only 1e-5, which a comparison with a coarser tolerance would take for a
    // tie.
    population.CreateGene(10, 1, 2, [](GeneData& genome) { return genome.mId == 7 ? 2e-5f : 1e-5f; });
    const auto fittest = population.GetGenes()[7];
    population.EvolveGenes(1);
    EXPECT_EQ(population.GetGenes()[0], fittest);
    EXPECT_EQ(population.GetGenes().size(), 10u);
    EXPECT_THROW(ZIntelligenc<GeneData>().EvolveGenes(1), std::logic_error);
}

TEST(BreedingTest, ACrossedChildMutatesWithinItsKind)
{
    GeneData mother;
    // These dice give the highest number below the limit, so 4 for a limit of 5. The 1 in the
    // child comes from the father, whose genes are all 1.
    mother.dice.whole = [](int32_t, int32_t below) { return below - 1; };
    mother.Init(0, 1, 3, 5, {});
    GeneData father;
    father._Code = {1, 1, 1};
    const auto child = mother.GetCrossGenes(father, 1);
    child->ChangeGenes(2);
    EXPECT_THAT(child->_Code, testing::ElementsAre(4, 1, 4));
}

TEST(BreedingTest, ANetFollowsItsGenes)
{
    Random::Seed(1);
    auto population =
        NeuralAlgorithm::CreateUnLearnNeural(30, 2, 1, 1, 3, [](UnLearnNeural& genome)
                                             { return static_cast<float>(genome.mNeuralNet.UpdateOne({1, 0})[0]); });
    population.EvolveGenes(30);
    for (const auto& genome : population.GetGenes())
    {
        // Three hidden neurons with 2 weights and a bias make 9 genes, and the output neuron with
        // 3 weights and a bias makes 4, 13 in all. Gene 12 is therefore the output's bias, held as
        // a whole number of hundred-thousandths.
        ASSERT_EQ(genome->_Code.size(), 13u);
        EXPECT_EQ(genome->mNeuralNet.mNeuralLayerDataList[1].mNeuralDataList[0]._Code[3], genome->_Code[12] / 100000.0);
    }
}
} // namespace ZModel
