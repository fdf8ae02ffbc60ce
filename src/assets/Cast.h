#pragma once

#include "assets/ResourceRule.h"
#include "engine/drawing/Texture.h"

#include <functional>
#include <optional>

/// The sample world's figures and effects as the build has rendered them: a sheet of frames for each clip. Only those
/// that are shown are read.
///
/// A new figure is described in content/cast.txt; cast.rules says which numbers it stands for, each with its row in
/// DB_EFFECT_STYLE.csv. AnimatorUtility plays it, as the driver's `figure` does, with atlases that the local server
/// cuts from these sheets.
class Cast
{
public:
    /// In pixels, 100 to a world unit, with y pointing down.
    struct Frame
    {
        TexturePtr sheet;
        Rectangle part; // of it
        Vector2 corner; // its upper left one, from the point on the ground where the figure stands
    };
    class Figure
    {
    public:
        /// Of idle, walk, work, attack, cast, hit or die, or else of the nearest clip that the figure has. Direction 0
        /// is up, and they go on clockwise; an effect has one clip and one direction for all.
        const std::vector<Frame>& Frames(std::string_view clip, int direction) const;

    private:
        friend Cast;
        std::map<std::string, std::map<int, std::vector<Frame>>, std::less<>> clips;
    };

    /// Gives a file of the content by its path, as Resources::Read does.
    using Reader = std::function<std::optional<std::string>(const std::string& file)>;
    explicit Cast(Reader read);

    /// By what cast.rules makes of "Mon/3000" or "WORKER12001". Read at its first use; throws when that fails.
    const Figure& Find(std::string_view appearance);

private:
    /// Older packages have one for all of a figure's clips.
    TexturePtr SheetOf(const std::string& name, const std::string& clip, TexturePtr shared) const;

    Reader read;
    ResourceRule rule;
    std::map<std::string, Figure> figures;
};
