#pragma once

#include "records/tables/Effects.h"

#include <optional>

/// What a skill shows from one of its levels on.
struct MAGIC_EFFECT_DATA
{
    int lv = 0;
    std::string icon = {};
    std::vector<S255_EFFECT_Data> S255_EFFECT = {}; // its stages, in their order
};

/// A sound of a skill.
struct S255_MUSIC_Item_Data
{
    int index = 0; // 0: of the cast, 1: of the flight, 2: of the hit
    std::string name = {};
    int sex = 0;          // of the caster; 0: any
    bool islocal = false; // it comes with the game
};

struct S32_DEF_CALCU_METHOD_Data
{
    int param_0 = 0, param_1 = 0; // the first is an EAttr

    MEMBERS(param_0, param_1)
};
using S256_NEEDL_Data = S32_DEF_CALCU_METHOD_Data;

/// A skill of battles and tile maps.
struct DB_MAGICDBProperty : BaseAssetProperty
{
    std::string S16_MAGNAME;
    // level-icon-effect-effect|…, an effect being type#style#frames to wait[#node#x#y#turns#angle#fly#gravity#speed].
    // In x and y a "+" stands for the minus.
    std::string S255_EFFECT;
    std::vector<float> S255_OFFSETX, S255_OFFSETY; // of its effects, for each direction
    std::string S255_CONTENT;
    std::string S255_MUSIC; // index#name#sex[#local]|…
    int is_gj = 0;
    std::string S64_CONSUME_ITEM;
    int N1_ISANIMICON = 0, N1_ISANIMIMAGE = 0, N1_SPELL = 0, N1_TRAINLV = 0, N2_MAXLV = 0;
    int N1_POWER = 0, N1_MAXPOWER = 0, N1_DEFSPELL = 0;
    int S32_DEFPOWER = 0, S32_DEFMAXPOWER = 0; // the least and most damage
    int S32_POWER = 0, S32_MAXPOWER = 0;       // and what each level adds
    std::vector<S32_DEF_CALCU_METHOD_Data> S32_DEF_CALCU_METHOD;
    int N1_JOB = 0;
    std::vector<S256_NEEDL_Data> S256_NEEDL;
    int N1_DELAY = 0, N2_SKILLCD = 0; // milliseconds
    std::string S32_QSKILL;
    int N1_ACK_TARGET = 0;
    int N1_ACTRANGE = 0; // cells that it reaches at most, unless N1_CENTER_POS is set
    std::string S32_ACTRATE;
    int N1_PRIORITY = 0, N1_TYPEGJ = 0, N1_TYPE = 0;
    int N1_LAUNCH_MODE = 0, N1_LAUNCH_MODE_PC = 0;           // how it is aimed
    int N1_ACTION = 0;                                       // 0: with the weapon, 1: a spell
    int N1_AUTO_MIN_DIS = 0, N1_MIN_DIS = 0, N1_MAX_DIS = 0; // cells
    int N1_BEST_POS = 0;                                     // 1: the caster walks to the best place first
    int N1_LOCK_TARGET = 0, N1_IS_ONOFF = 0, N1_ADDITION = 0, N1_SKILL_TYPE = 0, N1_MAGIC_LOCK = 0, N1_REPLACE = 0;
    int N1_NOTSHOW_WHENEXCEPT = 0; // not 0: only along a straight line
    int N1_CENTER_POS = 0;
    std::string S256_DESC, S64_HERO_MAGIC_NAME;

    std::map<int, MAGIC_EFFECT_DATA> EFFECTDict;                // S255_EFFECT by level
    std::map<int, std::vector<S255_MUSIC_Item_Data>> MusicDict; // S255_MUSIC by index

    MEMBERS_AND(BaseAssetProperty, S16_MAGNAME, S255_EFFECT, S255_OFFSETX, S255_OFFSETY, S255_CONTENT, S255_MUSIC,
                is_gj, S64_CONSUME_ITEM, N1_ISANIMICON, N1_ISANIMIMAGE, N1_SPELL, N1_TRAINLV, N2_MAXLV, N1_POWER,
                N1_MAXPOWER, N1_DEFSPELL, S32_DEFPOWER, S32_DEFMAXPOWER, S32_POWER, S32_MAXPOWER, S32_DEF_CALCU_METHOD,
                N1_JOB, S256_NEEDL, N1_DELAY, N2_SKILLCD, S32_QSKILL, N1_ACK_TARGET, N1_ACTRANGE, S32_ACTRATE,
                N1_PRIORITY, N1_TYPEGJ, N1_TYPE, N1_LAUNCH_MODE, N1_LAUNCH_MODE_PC, N1_ACTION, N1_AUTO_MIN_DIS,
                N1_MIN_DIS, N1_MAX_DIS, N1_BEST_POS, N1_LOCK_TARGET, N1_IS_ONOFF, N1_ADDITION, N1_SKILL_TYPE,
                N1_MAGIC_LOCK, N1_REPLACE, N1_NOTSHOW_WHENEXCEPT, N1_CENTER_POS, S256_DESC, S64_HERO_MAGIC_NAME)
};

struct S255_CHILDREN_Data
{
    int id = 0, val = 0;

    MEMBERS(id, val)
};

/// An effect of particles.
struct DB_FX_EFFECTProperty : BaseAssetProperty
{
    std::string S255_NAME, S255_PATH, S255_DESC; // the path is that of its template
    float F4_POSX = 0, F4_POSY = 0;              // added to wherever it is put
    float F4_WIDTH = 0, F4_HEIGHT = 0;
    std::vector<S255_CHILDREN_Data> S255_CHILDREN;
    std::vector<int> S255_PARENT;

    MEMBERS_AND(BaseAssetProperty, S255_NAME, S255_PATH, S255_DESC, F4_POSX, F4_POSY, F4_WIDTH, F4_HEIGHT,
                S255_CHILDREN, S255_PARENT)
};

/// A key and its one or two values.
struct PARAM_Data
{
    int param_0 = 0;
    float param_1 = 0, param_2 = 0;
};

/// A station on the way of a floating number.
struct S32_OWN_PARAM_Data
{
    std::optional<PARAM_Data> param_1; // of the first: the seconds for the whole way
    std::optional<PARAM_Data> param_2; // of the first: where it starts
    std::optional<PARAM_Data> param_3; // where it is, from the start
    std::optional<PARAM_Data> param_4; // scale
    std::optional<PARAM_Data> param_5; // opacity
    std::optional<PARAM_Data> param_6; // seconds that it waits before it goes there
};

/// How a kind of floating number looks and moves.
struct DB_FLY_DAMAGEProperty : BaseAssetProperty
{
    std::string S32_NAME;
    int N1_ENABLE = 0; // 0: only its effect is shown
    int N1_TYPE = 0;
    std::string S32_RES;                   // a strip of cells in UI2/Damage/
    int N1_COUNT = 0;                      // its cells, when they have no names
    std::vector<std::string> S255_CONTENT; // their names
    std::string S32_PREFIX;
    int N4_WIDTH = 0, N4_HEIGHT = 0; // of a cell, in pixels
    int N4_ORDER = 0, N4_AUDIO = 0;
    int N4_EFFECT_ID = 0; // plays at the unit
    int N4_SHAKE = 0;
    std::string S32_OWN_PARAM; // key#value[#value]|…; a key that isn't above the one before begins the next station
    int N4_DAMAGE_TYPE = 0;
    int N4_PLAY_MODEL = 0; // ZEaseMode
    std::string S255_DESC;

    std::vector<S32_OWN_PARAM_Data> paramList; // S32_OWN_PARAM, read

    MEMBERS_AND(BaseAssetProperty, S32_NAME, N1_ENABLE, N1_TYPE, S32_RES, N1_COUNT, S255_CONTENT, S32_PREFIX, N4_WIDTH,
                N4_HEIGHT, N4_ORDER, N4_AUDIO, N4_EFFECT_ID, N4_SHAKE, S32_OWN_PARAM, N4_DAMAGE_TYPE, N4_PLAY_MODEL,
                S255_DESC)
};

/// A colour of names and titles. Its id is the colour's index + 1.
struct DB_COLOR_STYLEProperty : BaseAssetProperty
{
    std::string S255_HEX, S255_RGB, S255_ENGDESC, S255_DESC;

    MEMBERS_AND(BaseAssetProperty, S255_HEX, S255_RGB, S255_ENGDESC, S255_DESC)
};

/// A sound by its number. Those up to 39 are footsteps.
struct DB_MUSICDBProperty : BaseAssetProperty
{
    std::string S32_NAME;
    int N1_TYPE = 0; // 0: music, 1: the character's own, 2: effect, 3: surroundings, 4: single, 5: quiet effect
    float N1_VOLUME = 0;
    std::string S255_CONTENT, S255_DESC;

    MEMBERS_AND(BaseAssetProperty, S32_NAME, N1_TYPE, N1_VOLUME, S255_CONTENT, S255_DESC)
};
