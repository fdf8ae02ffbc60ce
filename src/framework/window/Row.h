#pragma once

#include "framework/window/Control.h"

#include <cstdint>

class HotfixComponent;

/// A row of a list. Its controls call handlers of the panel with the row's index first, except while the panel fills
/// the row:
///
///     struct Mail final : Row
///     {
///         Control<ZCText>   S_Subject{this, "S_Subject"};
///         Control<ZCToggle> S_Chosen {this, "S_Chosen", &MailPanel::Choose};
///     };
///     List<Mail> F_Mails{this, "F_Mails", &MailPanel::ShowMail};
///
///     void Choose(int32_t index, bool isOn);
///     void ShowMail(int32_t index, Mail& row);
class Row : public ZUniversalPanel, public ControlOwner
{
public:
    Row() { mKey = "S_"; }

    int32_t Index() const { return index; }
    void SetIndex(int32_t next) { index = next; }

    /// As long as one lives, the panel fills the row.
    class Filling
    {
    public:
        explicit Filling(Row& row) : row(row) { ++row.fillings; }
        Filling(const Filling&) = delete;
        Filling& operator=(const Filling&) = delete;
        ~Filling() { --row.fillings; }

    private:
        Row& row;
    };
    bool IsBeingFilled() const { return fillings > 0; }

    /// That of the window it stands in. Throws when that is another one.
    template <class Panel>
    Panel& GetPanel() const
    {
        if constexpr (std::is_base_of_v<Row, Panel>) // a page of a panel
            return *Handle<Panel>(Object().GetInParents<Panel>());
        else
            return dynamic_cast<Panel&>(OwnPanel());
    }

    void OnCreate() override;

private:
    HotfixComponent& OwnPanel() const;

    int32_t index = 0, fillings = 0;
};
