/*
 * Drives a paged list window against a server double that stores each accepted question with its
 * reply callback, so a test decides when, in what order and with what result a request ends. The
 * fixture loads the window from layout text and opens it, so question 0 is already pending when a
 * test body starts. Later questions take the next index in the order asked.
 */
#include "ui/paged_window.h"

#include "engine/camera.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "net/link.h"

#include <gtest/gtest.h>

namespace {

struct ListClass {
	std::vector<int32_t> list;
	int32_t paging = 0;
	FIELDS(ListClass, list, paging)
};
struct RequestListClass {
	static constexpr auto api = eServerAPIType::RankingList;
	using Reply = ListClass;

	int32_t page = 0;
	FIELDS(RequestListClass, page)
};

class TestPages : public PagedWindow {
public:
	void Open() {
		emptyText = "none";
		ShowPages(RequestListClass{}, [this](const ListClass& reply) {
			shown = reply.list;
			// Passes on the number of rows. With none, the window shows emptyText.
			return reply.list.size();
		});
	}
	using PagedWindow::IsWaiting;
	using PagedWindow::page;

	std::vector<int32_t> shown;

private:
	BIND(TestPages)
};

// Keeps the questions until the test answers them.
struct SlowServer : Object, Link {
	SlowServer() { Current() = static_cast<Link*>(this); }
	~SlowServer() override { Leave(); }
	bool Call(eServerAPIType, std::string data, Reply reply, CallMark) override {
		// A refused question isn't stored and takes no index, so after a refusal the retry is
		// still question 1.
		if (open)
			questions.emplace_back(std::move(data), std::move(reply));
		return open;
	}

	void Answer(size_t question, const std::vector<int32_t>& rows) {
		// The answer names 2 as the page size, so two rows make a full page and fewer make the
		// last one.
		questions.at(question).second({.result = 0, .data = Util::Serialize(ListClass{rows, 2})});
	}

	std::vector<std::pair<std::string, Reply>> questions;
	bool open = true;
};

struct PagedWindowTest : testing::Test {
	PagedWindowTest() {
		Node* const root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		body = Layouts::LoadText("test", R"(
<Window class="TestPages" width="600" height="900">
  <Layers grow="1">
    <ScrollView name="scrollView" left="0" right="0" top="0" bottom="0"><Column name="grid"/></ScrollView>
    <Use layout="parts/PageState"/>
  </Layers>
  <Use layout="parts/PageButtons"/>
</Window>)",
		                         root);
		window = body->GetInChildren<TestPages>();
		window->Open();
	}

	bool Offers(const char* button) { return body->FindBelow(button)->GetInChildren<Button>()->IsEnabled(); }
	// A hidden label counts as no message, whatever text it still holds.
	std::string Told() {
		Node* const info = body->FindBelow("info");
		return info->ActiveSelf() ? info->Get<Label>()->Text() : "";
	}

	Game game;
	SlowServer server;
	Node* body;
	TestPages* window;
};

} // namespace

TEST_F(PagedWindowTest, TurnsPagesAsFarAsThereAreFullOnes) {
	EXPECT_TRUE(window->IsWaiting());
	EXPECT_FALSE(Offers("nextButton"));
	server.Answer(0, {1, 2});
	EXPECT_FALSE(window->IsWaiting());
	EXPECT_TRUE(Offers("nextButton"));
	EXPECT_FALSE(Offers("prevButton"));
	window->OnClick_Next();
	// Pages count from 0, so the second one is asked for as 1.
	EXPECT_NE(server.questions.at(1).first.find('1'), std::string::npos) << "asks for the second page";
	server.Answer(1, {});
	EXPECT_EQ(Told(), "none");
	EXPECT_FALSE(Offers("nextButton"));
	EXPECT_TRUE(Offers("prevButton"));
}

TEST_F(PagedWindowTest, OnlyTheLastQuestionCounts) {
	window->Open();
	server.Answer(0, {7});
	// The late answer to the question that Open() replaced must neither end the waiting nor fill
	// the list.
	EXPECT_TRUE(window->IsWaiting());
	server.Answer(1, {8});
	EXPECT_EQ(window->shown, std::vector<int32_t>{8});
}

TEST_F(PagedWindowTest, AsksAgainAfterAFailure) {
	server.Answer(0, {1, 2});
	server.open = false;
	window->OnClick_Next();
	EXPECT_FALSE(window->IsWaiting());
	EXPECT_FALSE(Told().empty());
	server.open = true;
	window->OnClick_Again();
	// The failed page stays current, so the retry repeats page 1 and doesn't go back to 0.
	EXPECT_EQ(window->page, 1);
	// Here the question was sent but comes back with a non-zero result, which has to leave a
	// message just like a refused one.
	server.questions.at(1).second({.result = 2});
	EXPECT_FALSE(Told().empty());
	window->OnClick_Again();
	server.Answer(2, {3});
	EXPECT_EQ(Told(), "");
	EXPECT_EQ(window->shown, std::vector<int32_t>{3});
}
