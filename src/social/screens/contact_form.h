#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "net/requests.h"

#include <string>

// A letter to those who run the game: the player's address and what he has to say. Layouts use it as
// "parts/ContactForm".
class ContactForm : public Component {
public:
	// The address is that of the last letter. The heading goes before the text, for its readers.
	void Show(std::string newHeading);
	void OnClick_Send();

	Signal<> sent;

private:
	void Take(const ReplyUnread* reply);

	std::string missing; // what the player reads when he has written nothing,
	std::string thanks;  // and when the letter has arrived
	Ref<TextField> email;
	Ref<TextField> text;
	Ref<Button> sendButton;
	BIND(ContactForm, missing, thanks, email, text, sendButton)
	HANDLERS(ContactForm, OnClick_Send)

	std::string heading;
};
