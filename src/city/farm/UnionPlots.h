#pragma once

#include "city/farm/UnionLand.h"
#include "framework/managers/ZBaseController.h"
#include "protocol/LangDatas.h"

#include <map>

struct F2C_GetUnionBuildList;

/// A plot of the union's farm.
struct LangData
{
    int64_t id = 0, uid = 0; // the server's number for it, and its owner; 0 until it is bought
    std::string name;        // the owner's
    Vector2Int cell;         // the game vector of its middle
    Vector2 world;           // of its label
    Handle<SceneObject> go;  // the label, while the camera is near
};

/// The plots of the farm that is shown. It labels those near the camera and asks the server what stands on them.
class UnionPlots final : public ZBaseController<UnionPlots>
{
public:
    using Plot = std::shared_ptr<LangData>;

    /// Makes them all, once the map has its size.
    void LoadUnionCell();

    /// The plot that holds a point; (0, 0) at the rim of the map, where there is none.
    static Vector2Int GetLangCell(Vector2 world);
    /// Makes the record if there is none.
    const Plot& GetLangData(Vector2Int cell);
    Plot GetLangDataNull(Vector2Int cell) const;
    /// Those that members can own.
    const std::vector<Plot>& GetLangDataList() const { return LangDataList; }
    /// What the server tells of one.
    void Take(const ZModel::LangDatas& told);

    /// Queues the request for a plot, unless it was asked for a short time ago.
    void SendUnionMapData(Vector2Int cell);
    struct Survey
    {
        Vector2Int plot;
        std::vector<int64_t> standing;
    };
    /// Whole once the last piece of an answer has come.
    std::optional<Survey> TakeAsked(const F2C_GetUnionBuildList& piece);
    void SetUnionNeedTime(float seconds) { unionneedtime = seconds; }

    void OnUpdate() override;

private:
    using Key = std::pair<int32_t, int32_t>;

    void SendTempUnion(Vector2 camera);
    void UpdateLangData(Vector2 camera);
    static void SetLingUITile(const Plot& plot);

    std::map<Key, Plot> LangDataDict;
    std::vector<Plot> LangDataList;
    std::optional<Vector2> lastPos; // of the camera, when the labels were last looked at

    std::vector<Vector2Int> SendUnionDataList;
    std::map<int32_t, Survey> asked;        // by request
    std::map<Key, double> tempsendlanddict; // before that time it isn't asked for again
    float unionneedtime = 600;
    double waittimeunion = 0; // no request goes out before
};
