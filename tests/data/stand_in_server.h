#pragma once

#include "data/save_bundle.h"
#include "data/user_save_record.h"
#include "foundation/time.h"
#include "net/link.h"

#include <deque>
#include <nlohmann/json.hpp>

// A server for tests of the player's model. It keeps what saves bring as the real one does, and answers only when the
// test says so: with success, or as if the reply were lost before or after the work.
class StandInServer : public Object, public Link {
public:
	enum class Fate { Answered, Lost, StoredButLost };

	struct Request {
		eServerAPIType api;
		std::string data;
		CallMark mark;
		Reply reply;
	};

	std::deque<Request> waiting;
	std::vector<eServerAPIType> sent;
	bool refuses = false; // to queue anything
	SaveDataClass stored;
	std::string list = "[]";  // of keys and values
	std::string mails = "[]"; // that wait on the server

	// With an account like the server's new ones. The game of this moment talks to it.
	StandInServer() {
		UserSaveDataOrgClass record;
		record.no = 150001;
		record.nickName = "Guest";
		record.asset = {300, 5000, 0, 0, 4, 3, 0, 0, 0};
		record.saveToken = "token";
		record.createDate = Util::Now();
		stored.parts[0] = Util::Serialize(record);
		stored.parts[6] = "[]";
		Connect();
	}

	// A new game after the last one was killed.
	void Connect() {
		waiting.clear();
		Current() = static_cast<Link*>(this);
	}

	bool Call(eServerAPIType api, std::string data, Reply reply, CallMark mark) override {
		if (refuses)
			return false;
		waiting.push_back({api, std::move(data), mark, std::move(reply)});
		sent.push_back(api);
		return true;
	}

	// Answers the oldest request.
	void Answer(Fate fate = Fate::Answered) {
		const Request request = std::move(waiting.front());
		waiting.pop_front();
		WWWResult result;
		result.number = ++number;
		if (fate != Fate::Lost)
			result.data = Work(request);
		if (fate == Fate::Answered)
			result.result = 0;
		else
			result.data.clear();
		if (request.reply)
			request.reply(result);
	}
	void AnswerAll() {
		while (!waiting.empty())
			Answer();
	}

	UserSaveDataOrgClass Record() const { return Util::Deserialize<UserSaveDataOrgClass>(stored.parts[0]).value(); }

private:
	using Json = nlohmann::ordered_json;

	std::string Work(const Request& request) {
		switch (request.api) {
		case eServerAPIType::LoadUserData:
			return Util::Serialize(stored);
		case eServerAPIType::SaveUserData: {
			const SaveDataClass bundle = Util::Deserialize<SaveDataClass>(request.data).value();
			for (size_t key = 0; key < bundle.parts.size(); key++)
				if (!bundle.parts[key].empty())
					stored.parts[key] = Store(key, stored.parts[key], bundle.parts[key]);
			return "200";
		}
		case eServerAPIType::GetServerPrefabData:
			return list;
		case eServerAPIType::SetServerPrefabDataOrg:
			list = request.data;
			return {};
		case eServerAPIType::CheckMail:
			return seenMails = mails;
		case eServerAPIType::DeleteMail:
			if (mails == seenMails)
				mails = "[]";
			return {};
		default:
			return {};
		}
	}

	// The numbers of the members by which the entries of a part are told apart; none for a part that is replaced.
	static std::vector<const char*> IdsOf(size_t key) {
		switch (key) {
		case 1:
		case 5:
		case 6:
		case 16:
			return {"0"};
		case 4:
			return {"5"};
		case 13:
		case 15:
		case 17:
			return {"0", "1"};
		default:
			return {};
		}
	}

	static std::string Store(size_t key, const std::string& old, const std::string& text) {
		Json change = Json::parse(text);
		if (key == 14 || IdsOf(key).empty() || old.empty())
			return key == 14 && !old.empty() ? Merge(Json::parse(old), change, {}).dump() : text;
		Json all = Json::parse(old);
		if (key != 15 && key != 17)
			return Merge(std::move(all), change, IdsOf(key)).dump();
		all["0"] = change["0"];
		all["1"] = Merge(all["1"], change["1"], IdsOf(key));
		return all.dump();
	}

	static Json Merge(Json all, const Json& changes, const std::vector<const char*>& ids) {
		for (const Json& change : changes) {
			const auto same = std::find_if(all.begin(), all.end(), [&](const Json& entry) {
				return !ids.empty() && std::all_of(ids.begin(), ids.end(),
				                                   [&](const char* id) { return entry.at(id) == change.at(id); });
			});
			if (same == all.end())
				all.push_back(change);
			else
				*same = change;
		}
		return all;
	}

	std::string seenMails = "[]";
	int64_t number = 0;
};
