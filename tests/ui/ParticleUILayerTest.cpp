/*
 * Checks that particles inside a window are drawn above that window and below the next. Three
 * windows are stacked, the lowest is closed, and the sparks must follow their window down.
 */
#include "engine/controls/Canvas.h"
#include "engine/drawing/ParticleSystem.h"
#include "tests/WindowFixture.h"

using ParticleUILayerTest = WindowFixture;

TEST_F(ParticleUILayerTest, ParticlesStayBetweenTheirWindowAndTheNext)
{
    Write("Plain", "Plain anchor=fill ZBasePlane\n");
    Write("Lit", "Lit anchor=fill ZBasePlane ZCImage\n"
                 "  Effect ParticleUILayer layer=5\n"
                 "    Sparks ParticleSystem rate=0 burst=1 duration=9 lifetime=9 material=Additive\n");
    Write("Over", "Over anchor=fill ZBasePlane ZCImage material=Grey\n");
    SceneManager& windows = SceneManager::Instance();
    windows.ShowWindos("Plain");
    const auto& sparks = *windows.ShowWindos("Lit[nc]")->Object().Find("Sparks")->Get<ParticleSystem>();
    windows.ShowWindos("Over[nc]");
    Frame();
    // The layer of 5 is added to the order of the window, 5020 here and 5000 once Plain has gone.
    EXPECT_EQ(sparks.sortingOrder, 5025);
    windows.CloseWindos("Plain");
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(sparks.sortingOrder, 5005);

    DrawList list;
    list.Reset({1280, 720});
    SceneRenderer::DrawAll(list);
    Canvas::DrawAll(list);
    std::vector<Material> drawn;
    for (const DrawList::Batch& batch : list.Batches()) drawn.push_back(batch.material);
    // Batches come in drawing order: the image of Lit, its sparks, then the image of Over.
    EXPECT_EQ(drawn, (std::vector{Material::Default, Material::Additive, Material::Grey}));
}
