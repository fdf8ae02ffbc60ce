#pragma once

#include "engine/controls/Pressable.h"
#include "engine/controls/ZCText.h"
#include "engine/Listeners.h"

#include <string>
#include <vector>

/// Shows one of several texts and, while it is open, all of them to choose from.
class ZCDropdown final : public Pressable, public ClickHandler, public SubmitHandler
{
public:
    Listeners<int32_t> changed{this};

    const std::vector<std::string>& Options() const { return options; }
    void SetOptions(std::vector<std::string> next);
    int32_t Value() const { return value; }
    void SetValue(int32_t next);

    bool IsOpen() const { return static_cast<bool>(curtain); }
    void Open();
    void Close();

    MEMBERS_AND(Pressable, options, value, caption, list, item)

    void OnCreate() override;
    void OnDisable() override;
    void OnPointerClick(PointerEvent&) override { OnSubmit(); }
    void OnSubmit() override;
    void OnCancel() override;

private:
    void ShowCaption();
    void ShrinkList();

    std::vector<std::string> options;
    int32_t value = 0;
    Handle<ZCText> caption;   // shows the chosen one
    Handle<SceneObject> list; // opens
    Handle<SceneObject> item; // in the list: copied for each option; has a toggle and a label

    std::vector<Handle<SceneObject>> items;
    Handle<SceneObject> curtain; // covers everything else while it is open; a press there closes it
    RectTransform listPlace;
};
