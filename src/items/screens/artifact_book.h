/*
 * Two windows that list artifacts. The book has tabs, a paged grid of cells and a list of rows;
 * the other window opens for a single ability and has rows only. Both hold an ArtifactRowList,
 * which keeps the contents handed to it, makes lines of them in a task and offers one signal that
 * carries a cell.
 */
#pragma once

#include "engine/controls.h"
#include "engine/panel.h"
#include "engine/task.h"
#include "engine/window.h"
#include "items/screens/artifact_rows.h"
#include "ui/cell_list.h"
#include "ui/device_signals.h"
#include "ui/doors/items.h"
#include "ui/message_box_manager.h"
#include "ui/tabs.h"

#include <vector>

// Lines of artifacts, which come a few each frame.
class ArtifactRowList : public Object {
public:
	// Leave has to run in this destructor, while the lines and the task still exist; members are
	// destroyed only after its body.
	~ArtifactRowList() override { Leave(); }

	void Show(Ref<Node> parent, std::vector<ArtifactRowContent> rows);
	void Clear();
	void UpdateInfo();
	Signal<ArtifactBookRowGridItem&> clicked;

private:
	// Gets the parent alone, so the rows have to come from contents, which outlives the call of
	// Show.
	Task<> Fill(Ref<Node> parent);

	std::vector<ArtifactRowContent> contents;
	CellList<ArtifactBookRowItem> lines{"ArtifactBookRowItem"};
	// Declared last and therefore destroyed first, before the contents and lines.
	Task<> filling;
};

// All artifacts of the game: by kind, by the spots that have them, and those that the player owns.
class ArtifactBook : public Window, public iTabControl, public iMessageBox {
public:
	void Made() override;
	// Opens on whatever currentViewType holds, which is All at the start.
	void Show() { Show(currentViewType); }
	void Show(eArtifackBookViewType view);
	void OnChangedTab(int tabControlIndex, int tabIndex) override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	// Passes the page on unchecked: at curPage 0 this asks for -1.
	void OnClick_Prev() { ShowPage(curPage - 1); }
	void OnClick_Next() { ShowPage(curPage + 1); }

private:
	void ShowPage(int32_t page);
	void ShowCells(const UserArtifactData::ArtifactList& artifacts);
	void UpdateInfo();
	int32_t GetLastPage() const;
	void SetTabBack();
	void OnWiped(eSwipeDirection direction);
	void ShowQuestArrow();
	Task<> ShowHint(); // how to turn pages

	Ref<TabControl> tabControl;
	Ref<ScrollView> scrollView;
	Ref<Panel> info;
	Ref<Node> forSale;
	Ref<Node> grid;
	Ref<Node> rowList;
	Ref<Node> pager;
	Ref<Button> prev;
	Ref<Button> next;
	Ref<Label> pageInfo;
	BIND(ArtifactBook, tabControl, scrollView, info, forSale, grid, rowList, pager, prev, next, pageInfo)
	HANDLERS(ArtifactBook, OnClick_Prev, OnClick_Next)

	CellList<ArtifactBookRowGridItem> cells{"ArtifactBookRowGridItem"};
	ArtifactRowList rows;
	eArtifackBookViewType currentViewType = eArtifackBookViewType::All;
	int32_t curPage = 0;
	Task<> hint;
	bool wasHinted = false;
};

// All artifacts of one ability.
class ArtifactBookAllList : public Window, public iMessageBox {
public:
	void Made() override;
	void Show(eArtifactAbilityType ability);

private:
	Ref<ScrollView> scrollView;
	Ref<Node> rowList;
	BIND(ArtifactBookAllList, scrollView, rowList)

	ArtifactRowList rows;
};
