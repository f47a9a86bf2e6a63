#include "data/mail_record.h"
#include "data/skill_record.h"

#include <gtest/gtest.h>

// These texts lie in stored saves and go to the server.
TEST(Records, KeepTheirStoredForm) {
	MailInfoClass mail;
	mail.title = "t";
	mail.assetList.emplace_back().amount = 5'000'000'000;
	EXPECT_EQ(Util::Serialize(mail),
	          R"({"0":"t","1":[{"0":0,"1":{"o":"5000000000"},"2":0,"3":0,"4":{"o":"0"},"5":{"o":"0"},"6":{"o":"0"},)"
	          R"("7":0,"8":{"o":"0"},"9":0}],"2":"","3":"","4":0,"5":"","6":0})");
	EXPECT_EQ(Util::Serialize(SkillDataClass()), R"({"0":0,"1":{"o":"1"}})");
}
