// Opens the game's boxes one by one with texts as long as they come, for pictures: call Popups:Show(16)
#include "engine/core/Describe.h"
#include "game/content/StringManager.h"
#include "game/ui/PopupBody.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"

namespace game {

class PopupShow : public Component {
public:
    void Show(int body) {
        const auto text = [](const char* id, const TextArguments& arguments = {}) {
            return StringManager::GetData(id, arguments);
        };
        const bool hasHeader = body != 14 && body != 15 && body != 16 && body != 18 && body != 24;
        Popup& popup = PopupManager::Instance()->NewPopup(PopupType::Normal)->SetBodyTemplate(body);
        popup.SetHeader(hasHeader ? text("no_internet_connection_title") : StringData());
        if (body == 2 || body == 3 || body == 25) popup.SetBodyLabel(0, text("armory_to_level", {"Kestrel .338", 4}));
        else
            popup.SetBodyLabel(
                0, text(body == 14 || body == 15 || body == 16 || body == 18 ? "popup_quit" : "account_info8",
                        {"hunter@example.org"}));
        popup
            .SetBodyLabel(1, body == 2 || body == 3 ? StringData("<sprite=3> 16 800")
                                                    : text("confirmation_rank_up", {"Kestrel .338"}))
            .SetBodyLabel(2, body == 16 ? StringData("3/5") : text("upgrade_to_deliver", {"1 h 24 m"}))
            .SetBodyLabel(3, text("upgrade_to_deliver", {"1 h 24 m"}))
            .SetBodyImage(0, Resource<Sprite>("icons/crate"))
            .SetBodyRawImage(0, Resource<Texture>(Texture::Make(Pixels(4, 4))))
            .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = "button_cancel"},
                         {.labelId = "button_go_to_shop"}})
            .Finish();
    }
    void ShowNoInternet() { PopupFactory::NoInternet({}, {}); }
    void ShowSessionTicket() { PopupFactory::SessionTicketPopup({}); }
    void ShowNotEnough(int item) { PopupFactory::ShowNotEnoughResourcePopup(item, 20000); }
    void AskForName(bool isFree) { PopupFactory::ChangeNickPopup({}, isFree); }
    void AskForEnergy(int price) { PopupFactory::RefillEnergyPopup(price, {}); }
    void ShowGift() {
        PopupFactory::FreeItemPopup({}, StringManager::GetData("tutorial_46"), StringManager::GetData("tutorial_47"),
                                    Resource<Sprite>("icons/crate"));
    }
    DESCRIBED(PopupShow)
};
DESCRIBE(PopupShow, Component) {
    OPERATIONS(Show, ShowNoInternet, ShowSessionTicket, ShowNotEnough, AskForName, AskForEnergy, ShowGift);
}

}
