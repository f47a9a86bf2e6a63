#pragma once

#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

template<class Signature>
class Places;

// An order that stands from the start, in which features that come later take their places: the steps of a start or of
// a frame, whoever answers the back key. A place that nobody has taken is skipped.
template<class Result, class... Args>
class Places<Result(Args...)> {
public:
	using Call = std::function<Result(Args...)>;
	struct Place {
		std::string_view name;
		Call call;
	};

	Places(std::initializer_list<std::string_view> names) {
		for (const std::string_view name : names)
			places.push_back({name, nullptr});
	}

	// Each place belongs to one feature. A call without a result may stand where one is expected.
	template<class F>
	void Fill(std::string_view name, F call) {
		Call& place = Find(name);
		if (place)
			throw std::logic_error("two features want the place " + std::string(name));
		if constexpr (std::is_convertible_v<std::invoke_result_t<F, Args...>, Result> || std::is_void_v<Result>)
			place = std::move(call);
		else
			place = [call = std::move(call)](Args... args) {
				call(args...);
				return Result();
			};
	}
	// Gives it back, for a feature that ends before the program does.
	void Leave(std::string_view name) { Find(name) = nullptr; }

	// Each one that is taken, in order.
	template<class Visit>
	void ForEach(Visit visit) const {
		for (const Place& place : places)
			if (place.call)
				visit(place.call);
	}

	const std::vector<Place>& All() const { return places; }

private:
	Call& Find(std::string_view name) {
		for (Place& place : places)
			if (place.name == name)
				return place.call;
		throw std::logic_error("there is no place " + std::string(name));
	}

	std::vector<Place> places;
};
