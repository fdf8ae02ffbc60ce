/*
 * Saves one player's crop stages and checks which stage a field shows: index in the starting
 * scene, indexs on the union farm.
 */
#include "city/Crops.h"

#include "config/tables/BuildingTables.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "tests/save/PlayerFixture.h"

class CropsTest : public PlayerFixture
{
};

TEST_F(CropsTest, AFieldShowsTheStageOfItsKindInThisScene)
{
    buildingAsset::ResetTables("fields\nid,type,child_type\n15007,15,7\n15004,15,4\n2001,2,0");
    DataSoya soya;
    soya.index = 3;
    soya.indexs = 5;
    soya.GetLocalPath("7");
    soya.SaveFile();

    Crops& crops = Crops::Instance();
    EXPECT_EQ(crops.GetCropIndex(15007), 3);
    // Another kind of field, a building of another type and an id without a row all give 0.
    for (const int32_t other : {15004, 2001, 999}) EXPECT_EQ(crops.GetCropIndex(other), 0) << other;
    ZLoadSceneManager::Instance().mCurGameProgress = GP_UnionFarm;
    EXPECT_EQ(crops.GetCropIndex(15007), 5);
    player.uid = 8;
    EXPECT_EQ(crops.GetCropIndex(15007), 0) << "another player's fields";
}
