#pragma once

#include "engine/Geometry.h"
#include "records/tables/Effects.h"

/// How a clip is played.
struct AnimationUserData
{
    int playCount = 0;              // passes; below 0 without end, 0 a still frame
    float offsetX = 0, offsetY = 0; // world units
    bool clearBlack = false;        // it shines: its colours are added to what is behind it
    bool highlight = false, darken = false;
    float transparence = 0;
    Vector2 all_offset = {}; // pixels
    Vector2 all_scale{1, 1}; // asked for as -1: the tables'
    float speed = 0;         // seconds for a pass
    int layer = 0;
    float showLayer = 0; // depth
    std::vector<int> blend = {};
    float frame_speed = 0; // seconds for a frame, if above 0
};

/// A clip is an appearance doing an action. This is the request for one, and what the tables make of it.
struct AnimationInfo
{
    // ---- Asked
    int type = 0; // what `id` is: 1 an item that is worn (below 1: the bare body), 2 a monster, 3 an effect
    int id = 0;
    int anim = 0;               // the action
    float speed = 0;            // seconds for a pass; 0 or less: the tables'
    int effectId = 0;           // above 0: this appearance, whatever `id` has
    int sex = 0;                // of the bare body
    std::string itemIdStr = {}; // begins the key, so that what an item wears has settings of its own
    AnimationUserData data = {};

    /// Works out the rest by `type`.
    void SetData();
    /// The same with `id` as the appearance itself.
    void SetEffectData();

    // ---- Found
    bool Activate = false; // the appearance has that action
    int appr = 0;          // the appearance
    int tempEffectId = 0;  // the style that was found for it: another one when it has none
    const DB_EFFECT_CFGProperty* style = nullptr;
    std::string key = {};      // among the clips: "Mon-3000-1"
    std::string sKey = {};     // of its atlas: "2-3000-1"
    std::string tolalKey = {}; // "2-3000"
    std::string folder = {};
    int count_direction = 0;
    std::vector<S255_CONTENT_EFFECT_DATA> otherEffectId = {};
};
