#pragma once

#include "data/pooling_manager.h"
#include "engine/camera.h"

#include <string_view>
#include <vector>

// The cells of one list, a thing in each. They come from the pool of their layout and go back when they are too many;
// those that stay are only filled anew. A cell with signals has a `Forget` that ends them.
template<class Cell>
class CellList {
public:
	explicit CellList(std::string_view layout) : layout(layout) {}

	// Calls `fill(cell, thing)` for each thing, in order.
	template<class Things, class Fill>
	void Show(Node* parent, const Things& things, const Fill& fill) {
		size_t count = 0;
		for (const auto& thing : things) {
			if (count == cells.size())
				Add(parent);
			fill(*cells[count++].cell, thing);
		}
		while (cells.size() > count)
			RemoveLast();
	}
	void Clear() {
		while (!cells.empty())
			RemoveLast();
	}

	size_t size() const { return cells.size(); }
	Cell& operator[](size_t place) const { return *cells.at(place).cell; }

private:
	struct Place {
		Ref<PoolingObjectInfo> pooled;
		Ref<Cell> cell;
	};

	void Add(Node* parent) {
		PoolingObjectInfo* const pooled = PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, layout);
		pooled->Init(parent);
		Util::SetLayer(pooled->go.Get(), eLayerType(Layers::Of(*parent)));
		cells.push_back({pooled, pooled->go->template Get<Cell>()});
	}

	void RemoveLast() {
		if constexpr (requires(Cell & cell) { cell.Forget(); })
			cells.back().cell->Forget();
		cells.back().pooled->DoReturn();
		cells.pop_back();
	}

	std::string_view layout;
	std::vector<Place> cells;
};
