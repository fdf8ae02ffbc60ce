#pragma once

#include <string>

/// A first layout for a panel's window, made of the controls that the panel declares: each where there is room, with
/// the usual look of its kind. From there it is arranged by hand.
///
///     ./run --draft BagPanel >content/templates/UIPanel/QPH/BagPanel.layout
std::string DraftLayout(const std::string& panel);
