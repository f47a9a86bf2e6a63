#pragma once

#include "engine/window.h"

#include <string>

// Tells something. The button works once.
class SimpleOK : public Window {
public:
	void Show(std::string text);
	void OnClick_OK();

private:
	Ref<Label> message;
	Ref<Label> ok;
	Ref<Button> buttonOK;
	BIND(SimpleOK, message, ok, buttonOK)
	HANDLERS(SimpleOK, OnClick_OK)
};

// Tells something long, which can be scrolled.
class SimpleLongOK : public SimpleOK {
public:
	void Show(std::string text);
	void OnClick_Discord();

private:
	Ref<ScrollView> scrollView;
	Ref<Button> buttonDiscord;
	BIND(SimpleLongOK, scrollView, buttonDiscord)
	HANDLERS(SimpleLongOK, OnClick_Discord)
};

// Asks something. Empty button texts mean "OK" and "Cancel".
class SimpleConfirm : public Window {
public:
	void Show(std::string text, std::string buttonOkText = {}, std::string buttonCancelText = {},
	          bool recommendsCancel = false);
	void OnClick_OK();

protected:
	// What the answer leaves behind.
	virtual void Remember() {}

private:
	Ref<Label> message;
	Ref<Label> cancel;
	Ref<Label> ok;
	Ref<Button> buttonCancel;
	Ref<Button> buttonOK;
	BIND(SimpleConfirm, message, cancel, ok, buttonCancel, buttonOK)
	HANDLERS(SimpleConfirm, OnClick_OK)
};

// Asks with a check box that ends the question for good. Whoever asks looks first whether the answer is stored.
class SimpleConfirmOnce : public SimpleConfirm {
public:
	void Show(std::string text, std::string buttonText, std::string storedUnder);

protected:
	void Remember() override;
	virtual void Store(const std::string& key);

private:
	Ref<Toggle> toggle;
	std::string ID;
	BIND(SimpleConfirmOnce, toggle)
};

// The same for a day of server time.
class SimpleConfirmToday : public SimpleConfirmOnce {
protected:
	void Store(const std::string& key) override;
	BIND(SimpleConfirmToday)
};
