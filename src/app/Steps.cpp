/*
 * Gives ZEngine three lists of functions, for the start, for each frame and for the end, and sets
 * some hooks through which other parts call back. SetSteps only fills in the lists; their work is
 * done when the engine runs them. The start list puts the repair of the last save first, then the
 * managers, then the events and hooks, and the configuration and the audio at its end.
 */
#include "app/Steps.h"

#include "app/FirstLoad.h"
#include "app/SceneWork.h"
#include "assets/PoollMrg.h"
#include "assets/remote/SpriteMsg.h"
#include "assets/ZBundleManager.h"
#include "audio/ZTAudio.h"
#include "battle/siege/BattleManager.h"
#include "city/buildings/Placement.h"
#include "city/grid/MapFiles.h"
#include "city/tiling/TileManager.h"
#include "common/device/FilesAndDevice.h"
#include "common/DialogManager.h"
#include "common/ServerTexts.h"
#include "config/DataManager.h"
#include "engine/files/Settings.h"
#include "engine/files/Together.h"
#include "engine/Guarded.h"
#include "engine/Platform.h"
#include "framework/events/ZEventManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "framework/ZEngineManager.h"
#include "net/dispatch/MessageManage.h"
#include "net/dispatch/MethodManage.h"
#include "net/NetworkComponent.h"
#include "net/transports/OneThreadSynchronizationContext.h"
#include "net/transports/UDPClient.h"
#include "net/ZPingNet.h"
#include "records/online/CityManage.h"
#include "records/saves/SavedFiles.h"
#include "save/BataManager.h"
#include "save/RoleManager.h"
#include "save/ZConfigManager.h"
#include "tools/editors/Editors.h"
#include "ui/blocks/TakesEscape.h"
#include "ui/controls/ZCommonBt.h"

namespace
{
// Makes a plain function of a manager's Init, so that it can stand in a list of steps. Instance is
// called when the step runs, not when the list is built.
template <class Manager>
void Init()
{
    Manager::Instance().Init();
}

void KnowTheDevice()
{
    // One flag sets both the platform and the data manager, so the two agree on whether this is a
    // mobile.
    Platform::Get().isMobile = Settings::Flag("build.android");
    DataManager::Instance().usePlatform = Platform::Get().isMobile ? PlatformEnum::MOBILE : PlatformEnum::PC;
}

void StartAudio()
{
    SceneObject::Create("ZTAudio", ZEngineManager::Engine()).Add<ZTAudio>();
    // A button's own clip goes first; without one the name of the usual sound is played.
    ZCommonBt::playSound = [](const AudioClipPtr& clip, std::string_view usual, float volume)
    { ZTAudio::Instance().PlaySound(clip ? ZTAudio::Sound(clip) : usual, volume); };
}

// Hangs on the event G2C_LoginGate and reads the uid from the user's data at that moment. The uid
// is set before Init, and an empty server setting leaves UDP unused.
void ConnectOverUdp(const Args&)
{
    const std::string server = Settings::Text("server.udp");
    if (server.empty()) return;
    UDPManage::Instance().SetUID(static_cast<int32_t>(CityManage::Instance().mUserData.uid));
    UDPManage::Instance().Init(server);
}

/// The last run may have been killed meanwhile.
void FinishSaving()
{
    // A run that may only read must leave the files alone, since another one may hold the folder.
    if (Save_File::isReadOnly) return;
    Guarded("the last save", [] { Files::FinishTogether(Platform::Get().writableFolder); });
}

/// It is a key, which may be filled.
void TellRefusal(const std::string& text)
{
    DialogManager::ShowTips(text.find('\n') == text.npos ? text : ZCommonFunction::ServerText(text));
}

/// Messages of the windows' own layer come over UDP only.
void ReceiveHotfixMessages()
{
    ZEventManager::Instance().Add("G2C_LoginGate", {}, ConnectOverUdp);
    ZEventManager::Instance().Add(
        "SendHotfixMessage", {}, [](const Args& args)
        { MethodManage::Message(static_cast<uint16_t>(args.Get<int32_t>(0)), args.Get<std::vector<uint8_t>>(1)); });
}
} // namespace

void SetSteps()
{
    SetSceneWork();
    checkMapFolder = MapFiles::CheckFolder;
    // KnowTheDevice stands ahead of LoadConfig, so the platform is already set when the
    // configuration is loaded. At the end, the saving that is waited for stands ahead of closing
    // the connections.
    ZEngine::SetSteps({
        .start = {FinishSaving, [] { ZCommonFunction::DeviceId = ZCommonFunction::GetDeviceId(); },
                  Init<ZConfigManager>, Init<SceneManager>, Init<ZBundleManager>, Init<ZEventManager>,
                  Init<ZLoadSceneManager>, Init<RoleManager>, Init<BattleManager>, Init<TileManager>,
                  Init<MessageManage>, Init<BataManager>, [] { NetworkComponent::Instance().ShowTips = TellRefusal; },
                  []
                  {
                      ZLoadSceneManager::Instance().firstLoad = FirstLoad;
                      ZLoadSceneManager::Instance().setUpScene = PoollMrg::SetUp;
                  },
                  ReceiveHotfixMessages, Placement::Connect, KnowTheDevice,
                  [] { ZConfigManager::Instance().LoadConfig(); }, StartAudio},
        .frame = {[] { OneThreadSynchronizationContext::Instance().Update(); },
                  [] { NetworkComponent::Instance().Update(); }, [] { UDPManage::Instance().Update(); },
                  ZPingNet::Update, Editors::TakeKeys, TakesEscape::Step, [] { SpriteMsg::Instance().Update(); }},
        .quit = {[] { BataManager::Instance().SaveAndWait(); },
                 []
                 {
                     // The first session may be empty, so it is tested before it is disposed of.
                     if (const auto session = NetworkComponent::Instance().mFirstSession) session->Dispose();
                     UDPManage::Instance().Dispose();
                 }},
    });
}
