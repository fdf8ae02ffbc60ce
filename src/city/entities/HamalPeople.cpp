/*
 * Lets porters and carts show what they carry. HamalPeople remembers the item and amount, and on
 * each SetInfo works out the way it travels and passes all three to its Carrier, which switches
 * the matching picture on.
 */
#include "city/entities/ECSAnimation.h"
#include "city/entities/SoldierEntity.h"
#include "common/Sprites.h"
#include "config/tables/ItemTables.h"

/// Shows a load: of the pictures "1" to "8", the one for the way that it travels.
class Carrier final : public ZUnitObject
{
public:
    void BeginSetValue(int32_t itemId, int32_t num, int32_t index)
    {
        // Rounded up: 1 to 100 give 1, and 301 gives 4, from which the larger picture is used.
        // Changes within the same hundred therefore redraw nothing.
        const int32_t hundreds = (num + 99) / 100;
        const std::array next{itemId, hundreds, index};
        if (std::exchange(shown, next) == next) return;
        for (int32_t direction = 1; direction <= 8; ++direction)
            if (SceneObject* icon = Object().Find(std::to_string(direction)))
            {
                icon->SetActive(hundreds > 0 && direction == index);
                if (const itemProperty* item = icon->IsActiveSelf() ? itemAsset::Instance().Find(itemId) : nullptr)
                    ZCommonFunction::SwitchSprite(
                        icon->GetOrAdd<SpriteRenderer>(),
                        fmt::format("UI2/Objects/{}_{}_{}", item->icon, hundreds < 4 ? 1 : 2, index));
            }
    }

private:
    std::array<int32_t, 3> shown{};
};
COMPONENT(Carrier)

/// A porter, or a cart.
class HamalPeople final : public SoldierEntity
{
public:
    void SetCargoNumble(int32_t item, int32_t num) override
    {
        // Item 0 keeps the former kind, so an amount can change without naming the item again.
        if (item != 0) itemId = item;
        numble = num;
    }
    void SetInfo(Vector3 pos, int32_t index) override
    {
        // Must come before the base call, which moves the object to pos and would leave no
        // difference to take a direction from.
        const AnimatoinDirEnum facing = ECSAnimation::GetAnimDir(pos - Object().Position());
        SoldierEntity::SetInfo(pos, index);
        Object().GetOrAdd<Carrier>().BeginSetValue(itemId, numble, static_cast<int32_t>(facing));
    }

private:
    int32_t itemId = 0, numble = 0;
};
COMPONENT(HamalPeople)
