// Further ways to sign in to the player's account, added and taken away: several at once, one after the other, whatever
// becomes of the others. Who is known to Facebook by another account can look at that one first, and take the identity
// over.
#pragma once

#include "game/backend/ErrorType.h"

namespace game {

using namespace engine;

enum class AccountType {
    AndroidDeviceID,
    CustomID,
    EmailAddress,
    Facebook,
    GameCenter,
    GoogleAccount,
    IOSDeviceID,
    Kongregate,
    PlayFab,
    Steam,
    Twitch
};
ENUM_NAMES(AccountType, AndroidDeviceID, CustomID, EmailAddress, Facebook, GameCenter, GoogleAccount, IOSDeviceID,
           Kongregate, PlayFab, Steam, Twitch)

struct LinkData {
    AccountType type = {};
    std::string token = "";                                // by which the service knows him
    std::string userName = "", email = "", password = "";  // of the kinds PlayFab and EmailAddress
};

struct LinksOutcome : Outcome {  // good when at least one has succeeded
    std::vector<AccountType> successList = {}, failList = {};
};

struct AccountOutcome : Outcome {
    online::Account account = {};
};

struct FacebookUserData {  // of the other account
    std::string playfabID;
    online::Texts data;
    DESCRIBED(FacebookUserData)
};

struct FacebookUserTavroData {  // a player of the sister game, and how far he has come
    std::string playfabID, facebookID, soft, avatarId, bestTrophie, hard;
    int lv = 0;
    DESCRIBED(FacebookUserTavroData)
};

template<class User> struct OwnerOutcome : Outcome {
    std::optional<User> user = {};  // with AccountAlreadyLinked
};
using FacebookOutcome = OwnerOutcome<FacebookUserData>;
using FacebookTavroOutcome = OwnerOutcome<FacebookUserTavroData>;

struct FriendsOutcome : Outcome {
    std::vector<FacebookUserTavroData> userList = {};
};

struct AccountLinks {
    // Tries one after the other; the outcome names the kind that was let in. Who has no such account gets none.
    static Answer<LinksOutcome> LoginWithCustomData(const std::vector<LinkData>& loginPriority);
    static Answer<AccountOutcome> GetAccountInfo();

    static Answer<LinksOutcome> LinkAccounts(const std::vector<LinkData>& links);
    static Answer<LinksOutcome> UnlinkAccounts(const std::vector<AccountType>& kinds);

    static Answer<FacebookOutcome> LinkFacebook(const std::string& facebookToken,
                                                const std::vector<std::string>& playerPrefsToShow);
    // The identity changes accounts. A message beside a good outcome: the data that was wanted did not come along.
    static Answer<Outcome> OverrideFacebook(const std::string& facebookToken,
                                            const std::vector<std::string>& prefsToCopy);

    // In the sister game, on the same service: another identity that this account has does not give way.
    static Answer<FacebookTavroOutcome> LinkFacebookAccountForTavro(const std::string& facebookToken);
    static Answer<Outcome> OverrideFacebookAccountInTavro(const std::string& facebookToken);
    static Answer<FriendsOutcome> GetFacebookFriends();
};

}
