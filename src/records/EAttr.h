#pragma once

#include <cstdint>

namespace Attributes
{
/// Properties of units, as the server numbers them. Write `EAttr::Hp`; messages and tables carry them as numbers.
// clang-format off
enum EAttr : int32_t
{
    NONE, Hp, Maxhp, Mp, Maxmp,
    // Least and most of attack (weapon, spell, spirit) and of defence (weapon, spell)
    Dc, Maxdc, Mc, Maxmc, Sc, Maxsc, Ac, Maxac, Mac, Maxmac,
    Criti, CritiValue, Dodge, Rebound, IntelligenceAddAtt, HitspdDePercentage, HitspdPercentage, DamageDef, DamageAdd,
    SoldierDeCriti, SoldierCriti, SoldierCritiValue,
    Walkspd = 29,
    Hitspd = 31, Cmd, Force, Intc, Politics,
    Bfz, Bfd, Bfx, Qtp, Qtj, Btj, Gqs, Gps, Gfs, Lqs, Lls, Lll, Smc, Slc, Sdj, Gjl, Gcc, Gcfs, Gxb, Zlz, Zsb, Zbx, Zjl,
    Mhl, Mxj, Mgx, Mhs, Crm, Ckw, Czl, Cys, Retreat, Fidelity, Prestige,
    Morale = 176, AttDist, HeroDef, SoldierRecycle, HeroRebound,
    Speed = 500, // ms for a cell, in the step under way
    Lv,
    Walk = 503, Run, AttackInterval, MagicInterval, // ms
    Soldier, // that it still leads
    Strength, Command, Corporeity, Intelligence, SoldierMaxNum, SoldierHp,
    IncreaseExperienceState, MonstrousHumanoidState, EnemySwordShieldState, EnemyPikemenState, EnemyCavalryState,
    EnemyCrossbowState, EnemyTrebuchetState, ReduceWildBeastHarmState, ReduceEnemyArmyState, ReduceEnemyArchersState,
    AddSoldierNum, EnemyShieldSwordHeroState, EnemyPikemenHeroState, EnemyCavalryHeroState, EnemyArchersHeroState,
    ALLDaoDengHp, ALLDaoDengAtt, ALLDaoDengDef, ALLQianBingHp, ALLQianBingAtt, ALLQianBingDef,
    ALLQiBingHp, ALLQiBingAtt, ALLQiBingDef, ALLYangCengHp, ALLYangCengtt, ALLYangCengDef,
};

/// Another numbering, with the properties of equipment. Often an amount is followed by its share and its chance.
enum class EAttr1 : int32_t
{
    NONE, Hp, Maxhp, Mp, Maxmp, Dc, Maxdc, Mc, Maxmc, Sc, Maxsc, Ac, Maxac, Mac, Maxmac,
    Hit, Spd, Mgchit, AntiMagic, AntiPoison, PoisonRecover, HealthRecover, SpellRecover, Hw, Maxhw, Bw, Maxbw, Ww,
    Maxww, Walkspd, Runspd, Hitspd, Mcspd, Lucky, Luckydec, MINDURA, MAXDURA, LASTING, TOXIN, STRENGTH, Damnation,
    Powerrate, Killmonexprate, Killmonburstrate, Playburstrate, Killplayburstrate,
    Decdcdamage, Decdcdamagescale, Decdcdamageodds, Decmcdamage, Decmcdamagescale, Decmcdamageodds,
    Dcrebound, Dcreboundscale, Dcreboundodds, Mcrebound, Mcreboundscale, Mcreboundodds,
    Dcphysical, Dcphysicalscale, Dcphysicalodds, Mcphysical, Mcphysicalscale, Mcphysicalodds,
    Dcaggravating, Dcaggravatingscale, Dcaggravatingodds, Mcaggravating, Mcaggravatingscale, Mcaggravatingodds,
    Hpabsorb, Hpabsorbscale, Hpabsorbodds, Mpabsorb, Mpabsorbscale, Mpabsorbodds,
    Cutpaly, Cutpalyscale, Cutpalyodds, Cutmon, Cutmonscale, Cutmonodds,
    Redmon, Redmonscale, Redmonodds, Redpaly, Redpalyscale, Redpalyodds,
    Incredmon, Incredmonscale, Incredmonodds, Incredpaly, Incredpalyscale, Incredpalyodds,
    Hpinc, Hpimcscale, Hpincodds, Hpincoddsscale, Mpinc, Mpimcscale, Mpincodds, Mpincoddssscale,
    Incwar, Decwar, Incwiz, Decwiz, Inctao, Dectao,
    Incwarscale, Decwarscale, Incwizscale, Decwizscale, Inctaoscale, Dectaoscale,
    Incwarodds, Decwarodds, Incwizodds, Decwizodds, Inctaoodds, Dectaoodds,
    Hempmon, Hemppaly, Hempnot, Icemon, Iceppaly, Icenot,
    Backbody, Backrevive, Backpoison, Backpoisonh, Backpoisonl, Backtemptation, Backfirewall, Backspider,
    Backhpabsorb, Backmpabsorb, Backprohibition, Backlimit, Heavypower, Heavyodds, Criticalpower, Criticalodds,
    HempState, IceState, ReviveState, BodyState, PoisonState, HideState, SuperState, NotDropbag, NotDropbody,
    NotDropall, SkillNecklace, OverloadState, DetecState, MgrState, HitDecSpd,
    Speed = 500, Lv, ReinLv, Walk, Run, AttackInterval, MagicInterval, Soldier, Strength, Command, Corporeity,
    Intelligence, SoldierMaxNum, SoldierHp,
};

/// What kind of value a property has.
enum class E_AttrTyp : int32_t
{
    n255 = 1, n255time, n65535, n65535time, n42e, n42etime, c42e, c42etime, time, str, count = str
};
// clang-format on
} // namespace Attributes

using Attributes::EAttr;
