#pragma once

#include "data/chat_record.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "ui/message_box_manager.h"

// What somebody has written, beside his face. A tap on that leads to his profile; one on the text copies it, or has it
// translated. The player's own lines stand on the other side, in a layout of their own.
class ChatItem : public Component, public iMessageBox {
public:
	void Init(const ChatInfo& shown);
	int32_t GetChatNo() const { return line.chatNo; }
	Node* GetBalloon() const { return balloon->GetNode(); }

	void OnClick_Portrait();
	void OnClick_Text();

private:
	Ref<Sprite> portrait;
	Ref<Button> balloon;
	Ref<Label> nickname;
	Ref<Label> chatMessage;
	BIND(ChatItem, portrait, balloon, nickname, chatMessage)
	HANDLERS(ChatItem, OnClick_Portrait, OnClick_Text)

	ChatInfo line;
};
