#include "city/scene/Models.h"
#include "city/tiling/pieces/PlacingRule.h"
#include "engine/scene/SceneObject.h"

#include <map>

/// Lays the edge of a hill piece by piece, like a jigsaw: only the first may stand alone.
class HillsTile final : public PlacingRule
{
public:
    std::vector<int32_t> CentreList; // what it lays, by places among the rows of the hills

    MEMBERS(CentreList)

    void Clear() override
    {
        PlacingRule::Clear();
        isStart = true;
    }

private:
    /// It applies when there is a piece `at` and none at any of `without`, and asks for one of these shapes there.
    struct Step
    {
        TileNeighbour at;
        std::vector<TileNeighbour> without;
        std::vector<int32_t> shapes;
        bool isLastWord = true; // else the next steps decide when it fails
    };

    /// The first one that applies decides.
    static const std::vector<Step>& StepsOf(int32_t shape)
    {
        using enum TileNeighbour;
        constexpr auto T = Top, D = Down, L = Left, R = Rigth, LT = LeftTop, RT = RigthTop, LD = LeftDown,
                       RD = RigthDown;
        // clang-format off
        static std::map<int32_t, std::vector<Step>> steps{
            {2, {{L, {LD}, {2, 6}}, {LD, {}, {4}}, {R, {RT}, {2, 7}}, {RD, {}, {5}}, {LT, {}, {5, 7}}}},
            {3, {{L, {}, {3}, false}, {R, {RT}, {3}}, {LT, {RT, T}, {4, 8, 9}}, {RT, {LT}, {5, 7, 9}}}},
            {4, {{T, {RT}, {4, 6}}, {D, {RD, LD}, {4, 8}}, {RT, {}, {2, 7}}, {RD, {}, {3, 9}}, {LD, {}, {6}}}},
            {5, {{T, {LT}, {5, 7}}, {D, {LD}, {5, 9}}, {RD, {}, {9}}, {LD, {}, {3}}, {LT, {}, {2, 6}}, {RT, {}, {3, 9}}}},
            {6, {{LD, {RD}, {6}}, {RT, {RD}, {6, 9}}, {R, {}, {2, 7}}, {D, {}, {4, 8}}}},
            {7, {{LT, {LD, L}, {7}}, {RD, {LD, RT}, {2, 7, 9}}, {L, {}, {2, 6}}, {LD, {}, {3, 4}}, {D, {}, {5}}}},
            {8, {{LT, {RT, L, LD}, {3, 8}}, {RD, {RT}, {3, 8}}, {T, {}, {4, 6}}, {RT, {}, {5}}, {R, {}, {9}}, {D, {}, {6}}}},
            {9, {{LD, {L}, {3, 9}}, {RT, {}, {9}}, {L, {}, {3, 8}}, {LT, {}, {4, 5}}, {T, {}, {7}}}},
        };
        // clang-format on
        return steps[shape];
    }

    bool CanPutOn(const buildingProperty& row) const
    {
        const auto isHill = [&](TileNeighbour direction) { return IsAlike(row, direction); };
        if (isStart && std::ranges::none_of(EightNeighbours, isHill)) return true;
        for (const Step& step : StepsOf(row.child_type))
        {
            const GridPointPtr other = Cells::At(TileUseState::Hill, Cells::Next(Cells::GameOf(world()), step.at));
            if (!other || std::ranges::any_of(step.without, isHill)) continue;
            const auto kind = GridKind::Of(*other);
            const bool fits = kind && std::ranges::count(step.shapes, kind->child_type) > 0;
            if (fits || step.isLastWord) return fits;
        }
        return false;
    }

    bool Test(const buildingProperty& row) override
    {
        return Show(1, 1, !IsAlike(row, TileNeighbour::Centre) && !IsBlocked(row, world()) && CanPutOn(row));
    }
    void Place(const buildingProperty& row) override
    {
        PlaceAny(row.type, CentreList, world());
        isStart &= CentreList.empty();
    }

    bool isStart = true;
};

const Outfit kHillEdgeOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (row.type == BuildingType::Hill && !row.Is(HillKind::Middle))
            object.Add<HillsTile>().CentreList = PlacesLike(row, &buildingProperty::child_type);
    });
