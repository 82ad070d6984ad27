// Opens the game's boxes one by one with texts as long as they come, for pictures: call Popups:Show(Needed)
#include "engine/core/Describe.h"
#include "game/content/StringManager.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"

namespace game {

// Keeps nothing between calls: each operation builds its box anew from fixed contents, so they can
// be called in any order and without a real purchase or lost connection.
class PopupShow : public Component {
public:
    // `body` names the template of the box's middle part, and the labels and pictures are then
    // addressed by their names in it. Finish closes the chain.
    void Show(const std::string& body) {
        // Looks up a text by its id and fills in the arguments. Price and Amount go without it, as
        // they are ready strings and not ids.
        const auto text = [](const char* id, const TextArguments& arguments = {}) {
            return StringManager::GetData(id, arguments);
        };
        PopupManager::Instance()
            ->NewPopup(PopupType::Normal)
            ->SetHeader("no_internet_connection_title")
            .SetBodyTemplate(body)
            .SetBodyLabel("Text", text("account_info8", {"hunter@example.org"}))
            .SetBodyLabel("Price", StringData("<sprite=3> 16 800"))
            .SetBodyLabel("Amount", StringData("3/5"))
            .SetBodyLabel("Note", text("upgrade_to_deliver", {"1 h 24 m"}))
            .SetBodyImage("Picture", Resource<Sprite>("icons/crate"))
            .SetBodyRawImage("Picture", Resource<Texture>(Texture::Make(Pixels(4, 4))))
            .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = "button_cancel"},
                         {.labelId = "button_go_to_shop"}})
            .Finish();
    }
    void ShowNoInternet() { PopupFactory::NoInternet({}, {}); }
    void ShowSessionTicket() { PopupFactory::SessionTicketPopup({}); }
    // The item is the caller's choice, the amount is fixed and long enough to fill its place.
    void ShowNotEnough(int item) { PopupFactory::ShowNotEnoughResourcePopup(item, 20000); }
    void AskForName(bool isFree) { PopupFactory::ChangeNickPopup({}, isFree); }
    void AskForEnergy(int price) { PopupFactory::RefillEnergyPopup(price, {}); }
    // Needs no real gift: two tutorial texts and the same crate as in Show fill the box.
    void ShowGift() {
        PopupFactory::FreeItemPopup({}, StringManager::GetData("tutorial_46"), StringManager::GetData("tutorial_47"),
                                    Resource<Sprite>("icons/crate"));
    }
    DESCRIBED(PopupShow)
};
DESCRIBE(PopupShow, Component) {
    // A new operation has to be listed here as well to be called by its name.
    OPERATIONS(Show, ShowNoInternet, ShowSessionTicket, ShowNotEnough, AskForName, AskForEnergy, ShowGift);
}

}
