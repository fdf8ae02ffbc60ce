/*
 * Checks how the game deals with the services of its platform: the store's sign-in, payments and
 * adverts. Scripted services take the place of the real ones, note what they were asked and answer
 * at once, so a test can read the order of the calls from a string. The adverts are followed by
 * their events instead, which the fixture collects through the static event hook. Settings and the
 * platform's quit flag are shared, and tests set them as they go.
 */
#include "engine/Platform.h"
#include "engine/files/Settings.h"
#include "framework/events/ZEventManager.h"
#include "login/Example.h"
#include "login/SDKManage.h"
#include "login/TapSdkManage.h"
#include "tests/LogLines.h"
#include "tests/WindowFixture.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace
{
/// Answers as the test says, and notes what it was asked.
struct ScriptedTap final : TapService
{
    std::string asked;
    std::string signedIn; // the account of the device
    bool refuses = false;
    Answer answer;

    void Init(const Options&) override { asked += "init "; }
    void Listen(Answer next) override { answer = std::move(next); }
    // An empty account means that nobody is signed in, and the game then has to ask for a login.
    void GetCurrentAccount(Account reply) override { reply(signedIn, ""); }
    void Login(const std::string& scope, Account reply) override
    {
        asked += "login:" + scope + " ";
        // Either the account or the error is filled, not both.
        reply(refuses ? "" : "new", refuses ? "no" : "");
    }
    void CheckMinor(const std::string& unionId) override { asked += "check:" + unionId + " "; }
};

class PlatformTest : public WindowFixture
{
protected:
    PlatformTest()
    {
        ZEventManager::onSend = [this](const std::string& name, const Args& args)
        {
            if (name == "OnAdEvent") adSteps.push_back(args.Get<int32_t>(0));
        };
    }
    // The hook holds this fixture and would outlive it.
    ~PlatformTest() override { ZEventManager::onSend = nullptr; }

    std::vector<int32_t> ShowAdvert()
    {
        adSteps.clear();
        Example::Instance().ShowRewardAd();
        Frame();
        return adSteps;
    }

    std::vector<int32_t> adSteps;
};
} // namespace

TEST_F(PlatformTest, TheStoreSignsIn)
{
    auto& tap = TapSdkManage::Instance();
    // The service belongs to the manager; this reference holds until another one is put in its
    // place.
    auto& store = static_cast<ScriptedTap&>(*(tap.service = std::make_unique<ScriptedTap>()));
    tap.LoadTap();
    // Nobody was signed in, so a login comes between the start and the check of the age; with a
    // known account below it is left out.
    EXPECT_EQ(std::exchange(store.asked, ""), "init login:public_profile check:new ");
    store.signedIn = "old";
    tap.LoadTap();
    EXPECT_EQ(std::exchange(store.asked, ""), "init check:old ");

    store.answer(500, "");
    EXPECT_EQ(store.asked, "") << "nothing is wrong";
    // This answer starts the whole sign-in again, with the account that the device has by then.
    store.answer(1030, "");
    EXPECT_EQ(store.asked, "init check:old ") << "somebody else may play now";
    EXPECT_FALSE(Platform::Get().quitAsked);
    store.answer(1100, "");
    EXPECT_TRUE(Platform::Get().quitAsked);

    // Taken back, so that the refused login below has to set it anew.
    Platform::Get().quitAsked = false;
    store.signedIn = "";
    store.refuses = true;
    tap.LoadTap();
    EXPECT_TRUE(Platform::Get().quitAsked);
}

TEST_F(PlatformTest, PaymentsAreForwardedAndNotLogged)
{
    struct Apps final : PaymentApps
    {
        WeChatOrder order;
        void AliPay(const std::string&, std::function<void(const std::string&)>) override {}
        void WechatInit(const std::string&) override {}
        void WeChatPayReq(const WeChatOrder& next, std::function<void(int32_t)>) override { order = next; }
    };
    auto& payments = SDKManage::Instance();
    payments.Init();
    auto& apps = static_cast<Apps&>(*(payments.apps = std::make_unique<Apps>()));
    LogLines log;
    // The fields go by their place: the third is the prepay id and the seventh the signature.
    payments.ReceiveWechatPay("app,merchant,PREPAY,nonce,12,x,SIGNATURE");
    EXPECT_EQ(apps.order.prepayid, "PREPAY");
    EXPECT_EQ(apps.order.sign, "SIGNATURE");
    EXPECT_THAT(log.Take(), AllOf(HasSubstr("merchant"), Not(HasSubstr("PREPAY")), Not(HasSubstr("SIGNATURE"))));
    // Three fields of seven are refused rather than read past their end.
    EXPECT_THROW(payments.ReceiveWechatPay("app,merchant,PREPAY"), std::invalid_argument);
}

TEST_F(PlatformTest, AdvertsTellTheirSteps)
{
    EXPECT_THAT(ShowAdvert(), ElementsAre(1, 3, 4, 8, 10, 6));
    Settings::Set("platform.services=refuse");
    // A refusal gives the single step 0, and a service that doesn't answer gives none.
    EXPECT_THAT(ShowAdvert(), ElementsAre(0));
    Settings::Set("platform.services=silent");
    EXPECT_THAT(ShowAdvert(), ElementsAre());
}
