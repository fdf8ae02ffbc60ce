/*
 * Works out which piece a tile turns into from the eight cells around it, and which rows may stand
 * for that piece. Each pattern table maps a neighbour mask to a Shape; where patterns overlap, the
 * later line wins, and a mask that no pattern covers leaves the tile as it is. A family joins such
 * a table to the column holding a row's piece number and to a function that picks the list of
 * rows. TileFamily::Of is the way in: it chooses the family from the row's type, and for some
 * types from a second column as well.
 */
#include "city/tiling/TileFamily.h"

#include "city/tiling/TileManager.h"

namespace families
{
using enum TileNeighbour;
using Shape = TileFamily::Shape;
// Fills isNew in a Shape. Entries without it keep the default, false.
constexpr bool kAnew = true;

// clang-format off
/// Bends go by their corner, forks by the arm that is missing; the angles are ends, the tilted ones straight.
const ShapeTable<Shape> kCityWall{
    {{TileNeighbour{0}}, "0000/...."},
    {{Centre}, "1111/0000"},
    {{Top}, "0011/000. 0011/00.0"},
    {{Down}, "1100/000. 1100/00.0"},
    {{Left}, "0101/..00"},
    {{Rigth}, "1010/..00"},
    {{LeftTop}, "0111/.0.0"},
    {{RigthTop}, "1011/.00."},
    {{LeftDown}, "1101/0..0"},
    {{RigthDown}, "1110/000. 1110/0.00"},
    {{TopAngle}, "0010/0..0"},
    {{DownAngle}, "0100/.00."},
    {{LeftAngle}, "0001/0.0. 0001/01.0 0001/.001"},
    {{RigthAngle}, "1000/.0.0 1000/0.10 1000/100."},
    {{Tilted1}, "0001/0111 1001/...0 1001/0.0. 1001/.00."},
    {{Tilted2}, "0110/0.0. 0110/.0.0 0110/0..0 0110/.00."},
};

// The corners are dots throughout, so just the four edge neighbours count. The lines cover all 16
// edge combinations, so Find has an answer for every mask: 1001, alike at upper left and lower
// right, gives Numble1, and 0110 gives Numble2.
const ShapeTable<Shape> kBoundingWall{
    {{Numble1}, "0000/.... 0001/.... 1000/.... 1001/...."},
    {{Numble2}, "0010/.... 0100/.... 0110/...."},
    {{Numble3}, "0101/...."},
    {{Numble4}, "0011/...."},
    {{Numble5}, "1010/...."},
    {{Numble6}, "1100/...."},
    {{Numble7}, "0111/...."},
    {{Numble8}, "1011/...."},
    {{Numble9}, "1110/...."},
    {{Numble10}, "1101/...."},
    {{Numble11}, "1111/...."},
};

/// Its pieces have numbers of their own.
const ShapeTable<Shape> kChannel{
    {{TileNeighbour{2}}, "1001/...."},
    {{TileNeighbour{3}}, "0110/...."},
    {{TileNeighbour{4}}, "0101/...."},
    {{TileNeighbour{5}}, "0011/...."},
    {{TileNeighbour{6}}, "1010/...."},
    {{TileNeighbour{7}}, "1100/...."},
    {{TileNeighbour{8}}, "0100/...."},
    {{TileNeighbour{9}}, "0001/...."},
    {{TileNeighbour{10}}, "0010/...."},
    {{TileNeighbour{11}}, "1000/...."},
    {{TileNeighbour{12}}, "0111/...."},
    {{TileNeighbour{13}}, "1011/...."},
    {{TileNeighbour{14}}, "1110/...."},
    {{TileNeighbour{15}}, "1101/...."},
    {{TileNeighbour{16}}, "1111/...."},
    {{TileNeighbour{17}}, "0000/...."},
};

/// A piece goes by where the land is: outer corners, banks, and the angles are inner corners.
const ShapeTable<Shape> kRiver{
    {{Centre}, "1111/1111"},
    {{Top}, "0011/0100"},
    {{Down}, "1100/1000"},
    {{Left}, "0101/0001"},
    {{Rigth}, "1010/0010"},
    {{LeftTop}, "0111/01.1 0111/.101"},
    {{RigthTop}, "1011/011. 1011/.110"},
    {{LeftDown}, "1101/10.1 1101/1.01"},
    {{RigthDown}, "1110/101. 1110/1.10"},
    {{TopAngle}, "1111/0111"},
    {{DownAngle}, "1111/1011"},
    {{LeftAngle}, "1111/1101"},
    {{RigthAngle}, "1111/1110"},
};

// Differs from kRiver in a single mask: 1101/1101 matches nothing here, so the piece stays, while
// a river piece would become LeftDown.
const ShapeTable<Shape> kLoess{
    {{Centre}, "1111/1111"},
    {{Top}, "0011/0100"},
    {{Down}, "1100/1000"},
    {{Left}, "0101/0001"},
    {{Rigth}, "1010/0010"},
    {{LeftTop}, "0111/01.1 0111/.101"},
    {{RigthTop}, "1011/011. 1011/.110"},
    {{LeftDown}, "1101/10.1"},
    {{RigthDown}, "1110/101. 1110/1.10"},
    {{TopAngle}, "1111/0111"},
    {{DownAngle}, "1111/1011"},
    {{LeftAngle}, "1111/1101"},
    {{RigthAngle}, "1111/1110"},
};

// Centre has two lines because the piece is the same but isNew differs. A missing corner at the
// Top, Left or Rigth still gives Centre, where a river would take an angle; just 1111/1011 has an
// angle of its own. TopAngle is never a result, which fits its empty list in HillIndexs.
// 0011/0100, the Top of a river, is Centre here, and Top needs 0011/0111 or one of its other two
// patterns.
const ShapeTable<Shape> kHill{
    {{Centre}, "0011/0100 1111/1111"},
    {{Centre, kAnew}, "1111/0111 1111/1101 1111/1110"},
    {{Top, kAnew}, "0011/0111 0111/.111 1011/.111"},
    {{Down}, "1100/1000"},
    {{Left, kAnew}, "0101/0001"},
    {{Rigth, kAnew}, "1010/0010"},
    {{LeftTop, kAnew}, "0011/0101 0111/.101"},
    {{RigthTop, kAnew}, "0011/0110 1011/.110"},
    {{LeftDown, kAnew}, "1101/10.1"},
    {{RigthDown, kAnew}, "1110/101. 1110/1.10"},
    {{DownAngle, kAnew}, "1111/1011"},
};

// With all four edges alike, the four short patterns of Numble1 cover 15 of the 16 corner
// combinations. The one left is 1111/1100, which has Top and Down but neither Left nor Rigth, so
// such a piece keeps its shape.
const ShapeTable<Shape> kRice{
    {{Numble0}, "0000/0000"},
    {{Numble1}, "1011/1010 1110/0110 1111/0... 1111/.0.. 1111/..1. 1111/...1"},
    {{Numble2}, "0101/..0."},
    {{Numble3}, "0001/0111 0010/0101 0011/0... 0011/.001"},
    {{Numble4}, "1010/...0 1010/110."},
    {{Numble5}, "1100/.0.. 1100/1.01 1100/1.10"},
    {{Numble6}, "0010/0..0 0100/.00. 0100/0.00 0110/000. 0110/00.0 0110/0.00 0110/.000"},
    {{Numble7}, "0001/0.0. 0001/.000 1000/.0.0 1001/.00. 1001/0.10 1001/0.01 1001/.110"},
    {{Numble8}, "0111/..0. 0111/01.. 0111/10.. 0111/0..1 0111/1..0"},
    {{Numble9}, "1011/01.. 1011/0..0 1011/.11. 1011/10.1 1011/.1.0"},
    {{Numble10}, "0110/1010 1000/1100 1110/11.. 1110/.01. 1110/.0.0 1110/..11"},
    {{Numble11}, "1101/1.0. 1101/.0.1 1101/..00 1101/0.11 1101/11.0"},
};

// Serves both better roads, which differ in their lists of rows. A lone piece is Numble1, not
// Numble0 as with rice. Among masks with four alike edges, 1111/1001 and 1111/1100 match nothing
// and leave the piece alone.
const ShapeTable<Shape> kGravel{
    {{Numble1}, "0000/0000 1111/0... 1111/..1. 1111/.0.0 1111/.1.1"},
    {{Numble2}, "0101/1.0. 0101/.00. 0101/..00"},
    {{Numble3}, "0001/0111 0010/0101 0011/00.. 0011/0..0 0011/.001"},
    {{Numble4}, "1010/1..0 1010/.0.0 1010/..00 1010/110."},
    {{Numble5}, "1100/.0.."},
    {{Numble6}, "0010/0..0 0100/.00. 0110/000. 0110/00.0 0110/0.00 0110/.000"},
    {{Numble7}, "0001/0.0. 0111/0011 1000/.0.0 1001/000. 1001/00.0 1001/.000 1001/1110"},
    {{Numble8}, "0111/..0. 0111/10.. 0111/1..0 0111/01.1"},
    {{Numble9}, "1011/01.. 1011/0..0 1011/.11. 1011/10.1 1011/.1.0"},
    {{Numble10}, "1000/1100 1110/11.. 1110/.0.0 1110/001."},
    {{Numble11}, "1101/1.0. 1101/.0.1 1101/..00 1101/0.11 1101/11.0"},
};
// clang-format on

static const TileIndexTable* Given(const buildingProperty&, const TileIndexTable& given) { return &given; }

// Ignores both arguments and returns a fixed list of the manager. The member is a template
// argument, so each list gets a plain function that fits the `variants` pointer.
template <TileIndexTable TileManager::* lists>
static const TileIndexTable* Own(const buildingProperty&, const TileIndexTable&)
{
    // The parentheses are needed: unary & binds tighter than .* and would otherwise take the
    // address of the manager first.
    return &(TileManager::Instance().*lists);
}

// A list that came with the request goes first; the manager's own list steps in when that one is
// empty.
static const TileIndexTable* OfRiver(const buildingProperty&, const TileIndexTable& given)
{
    return given.empty() ? &TileManager::Instance().RiversIndexs : &given;
}

// Styles count from 1 and the array from 0, so the_same = 1 gives the first list and 4 the last.
// Any other value gives none.
static const TileIndexTable* OfStyle(const buildingProperty& row, const TileIndexTable&)
{
    // Bound by reference, because the function returns the address of an element; with a copy that
    // address would dangle.
    const auto& styles = TileManager::Instance().BoundingWallIndexs;
    return row.the_same >= 1 && row.the_same <= std::ssize(styles) ? &styles[row.the_same - 1] : nullptr;
}

// The columns a family can compare its shapes with. A table and its column must use the same
// numbering.
constexpr auto kChild = &buildingProperty::child_type, kBrothers = &buildingProperty::brothers_type;

const TileFamily cityWall{kCityWall, kChild, Given};
// Designated initialisers let the flags be set by name; whichever are not named stay false.
const TileFamily boundingWall{
    .shapes = kBoundingWall, .piece = kBrothers, .variants = OfStyle, .isExclusive = true, .hasGates = true};
const TileFamily channel{kChannel, kBrothers, Own<&TileManager::RacelineIndexs>};
const TileFamily river{.shapes = kRiver, .piece = kChild, .variants = OfRiver, .hasDepth = true};
const TileFamily loess{kLoess, kChild, Given};
const TileFamily hill{kHill, kChild, Given};
const TileFamily rice{kRice, kBrothers, Own<&TileManager::RiceTileIndexs>};
const TileFamily middleRankWay{kGravel, kChild, Own<&TileManager::MiddleRankWayTileIndexs>};
const TileFamily highGradeWay{kGravel, kChild, Own<&TileManager::HighGradeWayTileIndexs>};
} // namespace families

// Gives null for rows without a family, so the result has to be checked before use. The families
// are constants of this file, and the pointer stays valid while the program runs.
const TileFamily* TileFamily::Of(const buildingProperty& row)
{
    using namespace families;
    switch (row.type)
    {
    // Roads share one type, and brothers_type tells them apart: 2 and 3 have families, while other
    // values have none.
    case BuildingType::Road:
        return row.brothers_type == 2 ? &middleRankWay : row.brothers_type == 3 ? &highGradeWay : nullptr;
    case BuildingType::Wall:
        return row.is_continuous ? &cityWall : nullptr; // not gates and towers
    case BuildingType::Loess:
        return &loess;
    case BuildingType::River:
        return &river;
    case BuildingType::Hill:
        return &hill;
    case BuildingType::Field:
        return row.Is(FieldKind::Rice) ? &rice : nullptr;
    case BuildingType::Channel:
        return &channel;
    case BuildingType::Garden:
        return row.Is(GardenKind::Wall) ? &boundingWall : nullptr;
    default:
        return nullptr;
    }
}
