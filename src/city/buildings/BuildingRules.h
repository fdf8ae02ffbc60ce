#pragma once

#include "city/grid/GridPoint.h"
#include "records/saves/Buildings.h"

#include <memory>
#include <string>
#include <typeinfo>

struct Amounts;
struct IdNum;

// A new building is a row in building.csv, with its picture in content/buildings.txt and pictures.rules. What it does
// for the buildings around it is one of the SERVICES. It gets a line in BUILDING_KINDS once code asks for it, or
// somebody is seen walking from it, and rules in city/kinds/ once it does what no other does: a class derived from
// RulesOf, with its BUILDING_RULES. What it costs stands in Price.h; what it shows on the map begins from
// city/models/BuildingModel.h, its window from windows/buildings/BuildingView.h.
//
// A building need not stand on the map that is shown, and another map has the same ids: ask Site.h.

/// What strikes a building that lacks protection.
enum class Disaster : int32_t
{
    Fire = 1, // no tower
    Thief,    // no watchtower
    Plague    // no pharmacy
};

/// Up to these levels of the lord, who can't build any yet, nothing needs protection.
inline constexpr int32_t kLastLevelWithoutFire = 3, kLastLevelWithoutThieves = 4, kLastLevelWithoutPlague = 7;

/// What a building does. Its record is plain data; rules are made for the moment of a call and keep nothing:
///
///     if (const auto building = BuildingRules::Of(id)) building->BeginWork();   // of whatever kind it is
///     FarmRules(farm).AddCrop(plot);                                            // of a kind that is known
///
/// These are the rules of every kind without its own. Those derive from RulesOf: they stand in city/kinds.
class BuildingRules
{
public:
    using Building = DataHaveBuildingInfo::Building;

    explicit BuildingRules(Building& building) : building(building) {}
    virtual ~BuildingRules() = default;

    /// The rules of its kind.
    static std::unique_ptr<BuildingRules> Of(Building& building);
    /// None when the player has no such building. They keep its record alive.
    static std::unique_ptr<BuildingRules> Of(int64_t id);

    Building& building;
    /// Throws when the table has none.
    const buildingProperty& Row() const;
    /// Its object on the map; none when it stands on another map than the one that is shown.
    std::shared_ptr<GridPoint> Point() const;
    /// Marks its record changed.
    void AddSaves() const;
    /// It turns into the building of another row, in its record and on its own map; unless there is no such row.
    void Become(int32_t row);

    // ---- Coming, moving, going

    /// It is about to become one of the player's buildings; false refuses that.
    virtual bool BeforePlacing(const GridPoint&) { return true; }
    /// Starts a new building: tasks, workers, conditions, coverage. One that is read from a file is not started again.
    void InitParent(Novelty novelty);
    /// It has been started and, if it produces, made ready to work.
    virtual void AfterPlacing() {}
    /// A new building knows its conditions.
    virtual void InitBuildings() {}
    virtual void BuildTaskEvent();
    /// It stands at a new place.
    virtual void MoveBuildins();
    /// The player no longer has it.
    static void Drop(int64_t id);

    // ---- Its conditions: workers, a road and three kinds of protection

    bool IsAllMeet() const;
    /// The tip that refuses its work: the first thing that it lacks.
    std::string GetNoMeetHint() const;
    /// All that it lacks, as a text.
    std::string Lacks() const;
    /// The first kind that it lacks, in two words; none when it is protected.
    const char* MissingProtection() const;
    /// Whether it needs the protection that such a building gives.
    bool LacksProtection(int32_t giver) const;
    /// What will have to protect it once it has grown into that row, by name; empty when all is there.
    std::string LacksOnceGrown(const buildingProperty& next) const;
    /// How much salt or ore a building that lives off it would find there, up to what it can use.
    static int32_t CountDeposits(const buildingProperty& row, Vector2 world);
    /// Whether this one would yield more with more of it.
    bool WantsDeposits() const;
    /// The key of what a works' range must hold, and where that is to be had; empty for all that need nothing there.
    static const char* GroundHint(const buildingProperty& row);
    /// In whose range it must lie: a field in a farm's, ore in a smelter's. None for what stands by itself.
    static const buildingProperty* WorksOf(const buildingProperty& row);
    /// Whether it is salt or ore that no works would reach there.
    static bool IsOutOfReach(const buildingProperty& row, Vector2 world);
    /// What a new one needs around it, wherever it stands, as a text.
    static std::string NeedsAround(const buildingProperty& row);
    /// All that a new one would lack at that place, apart from workers, as a text.
    static std::string LackAt(const buildingProperty& row, Vector2 world);
    /// What people in a new house would miss there first that others of his have, as a text; empty if they miss
    /// nothing.
    static std::string MissedAt(const buildingProperty& row, Vector2 world);
    /// Looks at them all anew; it stops its work and its service when one is lost.
    void UpdateOwnBuild();
    /// The same because something around it has changed.
    virtual void BeginInformOtherBuild();
    /// The beauty of its place has changed.
    virtual void ChengeEnvironmentToBuild() {}

    void IsHaveEnoughWorker();
    void IsHaveWayContact();
    virtual void IsNeedWatchtower();
    virtual void IsNeedTower();
    virtual void IsNeedPharmacy();

    void IsHaveFire(bool isHv) { SetStruck(building.isHaveFire, building.isNeedTower, isHv); }
    void IsHaveThief(bool isHv) { SetStruck(building.isHaveThief, building.isNeedWatchtower, isHv); }
    void IsHavePlague(bool isHv) { SetStruck(building.isHavePlague, building.isNeedPharmacy, isHv); }
    /// One of these three.
    void SetStruck(Disaster kind, bool isHv);
    /// A disaster has run its full time.
    void BuildCollapse(Disaster detype);

    // ---- Its service to the cells around it

    /// Serves them exactly when its conditions are met.
    virtual void SetBuildingData();
    virtual void ChangeCellData(bool add);
    /// Tells those whom it serves that this has changed: here, the houses.
    virtual void ServerRange();

    // ---- Its work: idle, running after BeginWork, finished after EndTime

    virtual void InitWorkData();
    virtual void SetWorkerValue(int32_t num) { building.workers += num; }
    /// What a cycle takes, with the player's technologies.
    std::vector<IdNum> Inputs() const;
    bool HasInputs() const;
    /// Which of these goods are missing, where they come from, and which ore would have his works make more of them.
    static std::string LackOf(const Amounts& goods);
    int32_t WorkTime() const; ///< seconds, the same
    /// False, with a tip, when a condition or an input is missing.
    virtual bool BeginWork();
    /// The same without asking.
    void BeginWorkble();
    /// Waits for what it lacks.
    void Rest();
    /// Whether it only rests until it has its goods, or what else it lacks, as nobody has stopped it.
    bool IsWaiting() const;
    /// Begins without a word if it waits and can.
    void GoOn();
    virtual void EndWork();
    /// The player wants it to rest until he starts it himself.
    void Stop();
    /// The caller marks the record changed.
    void EndTime();
    /// The city's clock will find the work finished.
    void SetExpediteTime();

    /// Give what was not stored, or not handed out.
    virtual int32_t PutInObjects(int32_t /*itemId*/, int32_t num) { return num; }
    virtual int32_t MinusValue(int32_t /*itemId*/, int32_t num) { return num; }

    /// The tasks that count served houses count anew.
    static void SendCoverageTasks();

    using Make = std::unique_ptr<BuildingRules> (*)(Building&);
    /// For BUILDING_RULES.
    static bool Register(const std::type_info& kind, Make make);

protected:
    /// It has left the player's buildings, and takes along what it did for others.
    virtual void Clear();
    /// Has the other buildings in its square that `isConcerned` look at their conditions, each once.
    void InformInRange(const GridPoint& point, bool (*isConcerned)(const Building&));
    /// Those whom it has are idle again.
    void DismissWorkers();

private:
    void SetBeginBuildWorker();
    void InitBuildData();
    void RefreshConditions();
    bool TouchesRoad() const;
    void SetStruck(bool& isStruck, bool& isProtected, bool isHv);

    std::shared_ptr<Building> kept;
};

/// Base of the rules of one kind, or of several that share a record, such as the camps.
template <class Kind>
class RulesOf : public BuildingRules
{
public:
    explicit RulesOf(Kind& own) : BuildingRules(own), own(own) {}

    Kind& own; ///< `building` as what it is
};

/// Gives a kind of DataHaveBuildingInfo its rules; stands in their .cpp, once for each kind that has them.
#define BUILDING_RULES(KIND, RULES)                                                                                    \
    [[maybe_unused]] static const bool KIND##HasRules = BuildingRules::Register(                                       \
        typeid(DataHaveBuildingInfo::KIND), [](BuildingRules::Building& building) -> std::unique_ptr<BuildingRules>    \
        { return std::make_unique<RULES>(static_cast<DataHaveBuildingInfo::KIND&>(building)); });
