/*
 * Turns rows, names and addresses of sounds into clips and hands each to the fitting call of
 * ZTAudio. The usual way is Fetch, which asks SpriteMsg for the clip and plays it in a callback;
 * local sounds go to ZTAudio directly. As a clip may come later than the call, the callbacks carry
 * copies or handles of what they need and look up ZTAudio when they run. The count of halts links
 * request and arrival, so that late footsteps can be dropped.
 */
#include "battle/effects/sounds/MusicMsg.h"

#include "assets/remote/SpriteMsg.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/player/MainUint.h"
#include "common/ZTTimer.h"
#include "config/tables/SkillTables.h"
#include "config/tables/UnitTables.h"
#include "framework/Debuge.h"

#include <fmt/format.h>

namespace
{
constexpr int ofCharacter = 1; // a type of sound

void LogSkillSound(const std::string& what) { Debuge::LogWarning("------------播放技能音效：" + what); }

// The type picks the call, and the row's volume counts for type 2 alone. The character is looked
// up when the clip plays, not when it was asked for. An unknown type is logged and stays silent.
void PlayByType(ZTAudio& audio, const AudioClipPtr& clip, const MusicInfo& info)
{
    const ZTInput* units = ZTInput::FindInstance();
    const Unit* character = units ? units->mainUint() : nullptr;
    switch (info._Type)
    {
    case 0:
        audio.PlayMusic(clip);
        break;
    case ofCharacter:
        audio.PlayOwnEffectAudio(clip, character ? character->Obj.Get() : nullptr, true);
        break;
    case 2:
        audio.PlayEffectAudio(clip, false, info._volume, 1);
        break;
    case 3:
        audio.PlaySceneMusic(clip, false);
        break;
    case 4:
        audio.PlaySound(clip, 1);
        break;
    case 5:
        audio.PlaySceneEffectAudio(clip, false);
        break;
    default:
        Debuge::LogWarning(fmt::format("{}----音乐[{}]类型出错", info._name, info._Type));
    }
}

void PlayCounted(ZTAudio& audio, const AudioClipPtr& clip, int count)
{
    // A count of 1 plays the clip once; other counts loop it, and 0 leaves the loop running.
    const Handle<AudioSource> source = audio.PlayEffectAudio(clip, count != 1, 1, 1);
    if (count == 0 || count == 1 || !source) return;
    // The loop is ended by time: a clip of 1.5 seconds with a count of 3 is stopped after 4.5.
    const float seconds = clip->Length() * static_cast<float>(count);
    Debuge::LogError(fmt::format("timeLength={} timeLength * count={}", clip->Length(), seconds));
    const auto stop = [source, clip]
    {
        Debuge::Log("播放结束");
        if (source && source->Clip() == clip) source->Stop(); // or another sound has taken its place
    };
    ZTTimer::Instance().Register(seconds, stop, 1);
}

// Wraps `play` into the receiver that SpriteMsg calls with the clip. If ZTAudio is gone by then,
// or the clip is null, nothing plays.
SpriteMsg::Receiver<AudioClipPtr> WithAudio(std::function<void(ZTAudio&, const AudioClipPtr&)> play)
{
    return [play = std::move(play)](const AudioClipPtr& clip)
    {
        if (ZTAudio* audio = ZTAudio::FindInstance(); audio && clip) play(*audio, clip);
    };
}
} // namespace

void MusicInfo::SetData(int rowId)
{
    // The values fill the fields by position, so they must follow the order in which MusicInfo
    // declares them.
    const DB_MUSICDBProperty& row = DB_MUSICDBAsset::Instance().GetProperty(rowId);
    *this = {rowId, row.S32_NAME, row.N1_TYPE, row.N1_VOLUME, row.S255_CONTENT};
}

// Whatever `play` captures has to stay valid until the clip comes, so give it copies or handles,
// not references to the caller's objects.
void MusicMsg::Fetch(const std::string& name, std::function<void(ZTAudio&, const AudioClipPtr&)> play)
{
    if (!name.empty()) SpriteMsg::Instance().GetAudioClip(name, {}, WithAudio(std::move(play)));
}

void MusicMsg::FetchSkillSound(const std::string& name)
{
    LogSkillSound(name + ".wav");
    Fetch(name, [](ZTAudio& audio, const AudioClipPtr& clip) { audio.PlayEffectAudio(clip); });
}

void MusicMsg::PlayMusic(int id)
{
    MusicInfo info;
    info.SetData(id);
    PlayMusic(info);
}

void MusicMsg::PlayMusic(const MusicInfo& info)
{
    // The count is copied at the request and compared on arrival: a step asked for at 4 is dropped
    // if the count is 5 by then. Sounds of other types play anyway.
    const auto play = [info, halts = halts](ZTAudio& audio, const AudioClipPtr& clip)
    {
        // Steps that come when he stands again would go on until his next walk is over.
        if (info._Type != ofCharacter || halts == Instance().halts) PlayByType(audio, clip, info);
    };
    Fetch(info._name, play);
}

void MusicMsg::PlaySound(int id)
{
    // Unlike PlayMusic, this ignores the row's type and volume and plays the clip as an effect. An
    // unknown id is passed over.
    if (const DB_MUSICDBProperty* row = DB_MUSICDBAsset::Instance().Find(id)) FetchSkillSound(row->S32_NAME);
}

void MusicMsg::PlayLocalMusic(int id)
{
    const std::string file = DB_MUSICDBAsset::Instance().GetProperty(id).S32_NAME + ".wav";
    Debuge::LogWarning("播放音效：" + file);
    if (ZTAudio* audio = ZTAudio::FindInstance()) audio->PlaySound("Sound/AllSound/" + file, 1);
}

void MusicMsg::PlaySkillSound(const std::string& name, bool islocal)
{
    if (name.empty()) return;
    // Other sounds are fetched by name, while a local one becomes a path under Music.
    if (!islocal) return FetchSkillSound(name);
    if (ZTAudio* audio = ZTAudio::FindInstance()) audio->PlayEffectAudio("Music/" + name);
}

void MusicMsg::PlaySound(const std::string& name, const AudioEvent* mEvent, bool isLoop, float)
{
    // The event is copied because the caller's may be gone when the clip comes, and a null one
    // becomes a default event. The lambda is mutable since PlayEffectAudios gets a pointer to that
    // copy.
    Fetch(name, [event = mEvent ? *mEvent : AudioEvent(), isLoop](ZTAudio& audio, const AudioClipPtr& clip) mutable
          { audio.PlayEffectAudios(clip, isLoop, &event); });
}

void MusicMsg::PlayAttackSound(const std::string& name, bool isLoop)
{
    Fetch(name, [isLoop](ZTAudio& audio, const AudioClipPtr& clip) { audio.PlayAttackAudio(clip, isLoop); });
}

void MusicMsg::PlaySkillSound(int skillId, int action)
{
    // A content of 12 with action 2 gives the name 12-2.
    FetchSkillSound(fmt::format("{}-{}", DB_MAGICDBAsset::Instance().GetProperty(skillId).S255_CONTENT, action));
}

void MusicMsg::PlayMonSound(int monsterId, int action, SceneObject& object)
{
    const std::string name =
        fmt::format("{}-{}", DB_MONSTERDBAsset::Instance().GetProperty(monsterId).N1_MUSIC, action);
    Debuge::LogWarning("------------播放怪物音效：" + name + ".wav");
    // The object may go before its sound arrives, so a handle is kept instead of the reference.
    Fetch(name, [at = Handle(&object)](ZTAudio& audio, const AudioClipPtr& clip)
          { audio.PlayOwnEffectAudio(clip, at.Get(), false); });
}

void MusicMsg::PlaySoundControlId(int id, int count)
{
    const DB_MUSICDBProperty* row = DB_MUSICDBAsset::Instance().Find(id);
    if (!row) return;
    LogSkillSound(std::to_string(id));
    Fetch(row->S32_NAME, [count](ZTAudio& audio, const AudioClipPtr& clip) { PlayCounted(audio, clip, count); });
}

void MusicMsg::PlaySoundControlId(const std::string& name, int count)
{
    // The name serves to find the row, and the overload for ids does the rest. An unknown name
    // plays nothing.
    if (const DB_MUSICDBProperty* row = DB_MUSICDBAsset::Instance().GetNamePro(name))
        PlaySoundControlId(row->ID32(), count);
}

void MusicMsg::PlaySoundControlPath(const std::string& address, int count)
{
    // Addresses go to LoadSoundPath and not through Fetch, so the check for an empty one is needed
    // here as well.
    if (address.empty()) return;
    LogSkillSound(address);
    SpriteMsg::Instance().LoadSoundPath(
        address, {}, WithAudio([count](ZTAudio& audio, const AudioClipPtr& clip) { PlayCounted(audio, clip, count); }));
}
