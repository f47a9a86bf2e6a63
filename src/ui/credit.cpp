#include "engine/device.h"
#include "engine/window.h"
#include "net/server_address.h"
#include "ui/message_box_manager.h"

// Names who made the pictures, the letters and the sounds of the game, and under which licences.
class Credit : public Window {
public:
	void Made() override { link->SetActive(!ServerAddress::Current().CREDIT_URL.empty()); }
	void OnClick_URL();

private:
	Ref<Node> link;
	BIND(Credit, link)
	HANDLERS(Credit, OnClick_URL)
};

static const auto credit = WindowOf<Credit>(eMessageBoxType::Credit);

void Credit::OnClick_URL() {
	Device::OpenLink(ServerAddress::Current().CREDIT_URL);
}
