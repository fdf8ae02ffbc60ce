#pragma once

#include "records/tables/BaseAssetProperty.h"

#include <map>

/// The actions of figures.
enum class UnitAnimationEnum : int32_t
{
    idle = 0,
    walk,
    run,
    attack,
    pattack, // a skill with the weapon
    dig,
    jump,
    mattack, // a spell
    grub,
    attacked,
    die = 10,
    show,
    born,
    hide,
    hole,
    empty,
    dpattack,
    digafter,
    cpattack,
    pattack5,
    pattack6 = 20,
    pattack7,
    pattack8,
    pattack9,
    revive,
    pause,
    idlea,
    decay,
};

/// An effect that plays along with a figure.
struct S255_CONTENT_EFFECT_DATA
{
    int moduleId = 0;
    int animIndex = 0; // the action that it belongs to; below 0 to all
    int type = 0;      // 0: on the unit; 1: stays where it began; 2: that, and always in direction 0
    int effectId = 0;  // its style; 0: none
    int frameNum = 0;  // waits until the body shows this frame or an earlier one
    int playCount = 0; // -1: without end
    int animType = 0;  // 1: frame by frame with the body
    float scale = -1;  // -1: its style's
    int layer = 0;     // 1: in front, 2: behind

    MEMBERS(moduleId, animIndex, type, effectId, frameNum, playCount, animType, scale, layer)
};

struct S255_EFFECT_SOUND_DATA
{
    int ainim = 0; // the action
    std::string name;
    int time = 0; // seconds between two sounds of an idle monster
    int probability = 0;
};

/// The style of an appearance: of a figure or an effect. Its number names the folder of its atlases.
struct DB_EFFECT_CFGProperty : BaseAssetProperty
{
    int N1_STRUCTURE_NUM = 0;    // its DB_ACTIONProperty
    std::vector<int> S255_BLEND; // begins with 1: it shines, its black isn't seen
    int N1_LAYER = 0;
    float F1_SPEED = 0;     // seconds for a pass; 0: by its directions
    float F1_SHOWLAYER = 0; // depth
    bool Is_Show = false;
    std::vector<float> F1_SCALE; // none, or x and y
    float F1_X = 0, F1_Y = 0;    // pixels
    int ingot = 0;               // from 2 on the EffectOffsetModel of a unit's body
    int show = 0;                // 1: its frames come with the game
    std::vector<S255_CONTENT_EFFECT_DATA> S255_CONTENT;
    std::string S255_SOUND; // action#name#time#probability|…
    std::string S255_DESC;

    std::map<int, std::vector<S255_EFFECT_SOUND_DATA>> SoundDict; // S255_SOUND by action

    bool IsClearBlack() const { return !S255_BLEND.empty() && S255_BLEND[0] == 1; }

    MEMBERS_AND(BaseAssetProperty, N1_STRUCTURE_NUM, S255_BLEND, N1_LAYER, F1_SPEED, F1_SHOWLAYER, Is_Show, F1_SCALE,
                F1_X, F1_Y, ingot, show, S255_CONTENT, S255_SOUND, S255_DESC)
};

struct ACTIONP_S255_CONTENT_Data
{
    int param_0 = 0, param_1 = 0, param_2 = 0;

    MEMBERS(param_0, param_1, param_2)
};

/// Which actions and directions the atlases of a kind of appearance have.
struct DB_ACTIONProperty : BaseAssetProperty
{
    int N1_ACT_P_CLASS = 0; // 1: a person or what he wears, 2: a monster, 3: an effect, 4: one with a single action
    int N1_ACT_C_CLASS = 0;
    std::string S30_ACT_PATH; // Hum, Mon, Npc, Magic, …: says whether they are enciphered, and how soon they come
    int N1_NUM = 0;           // directions
    int N1_IMG_NUM = 0, N1_GROUP_NUM = 0;
    std::vector<ACTIONP_S255_CONTENT_Data> S255_CONTENT; // the actions
    std::string S255_DESC;
    std::vector<ACTIONP_S255_CONTENT_Data> S255_ANIMDIR; // action, directions: where they aren't N1_NUM

    MEMBERS_AND(BaseAssetProperty, N1_ACT_P_CLASS, N1_ACT_C_CLASS, S30_ACT_PATH, N1_NUM, N1_IMG_NUM, N1_GROUP_NUM,
                S255_CONTENT, S255_DESC, S255_ANIMDIR)
};

/// The name of an action.
struct DB_ACTION_CFGProperty : BaseAssetProperty
{
    std::string S255_ACTION_NAME, S255_DESC;

    MEMBERS_AND(BaseAssetProperty, S255_ACTION_NAME, S255_DESC)
};

/// One of the effects that a skill shows.
struct S255_EFFECT_Data
{
    int type = 0;           // 0: at the caster, 1: on its way, 2: at the target
    int id = 0;             // its style
    int delayframCount = 0; // frames to wait
    int node = 0;           // where on the unit
    float x = 0, y = 0;
    int isRorate = 0; // 1: turns to where it is aimed
    float angle = 0;
    int fly = 0;
    float gravity = 0, speed = 0;
    std::vector<float> xs, ys; // x and y for each direction

    MEMBERS(type, id, delayframCount, node, x, y, isRorate, angle, fly, gravity, speed, xs, ys)
};
