#include "engine/online/address.h"
#include "engine/online/messagedigest.h"
#include "engine/online/printbookinfo.h"
#include "engine/online/servers.h"
#include "engine/online/transferlog.h"
#include "engine/online/uploaderr.h"
#include "engine/online/uploadrequests.h"
#include "engine/platform/guithread.h"
#include "engine/settings/browser.h"
#include "support/labtest.h"

using namespace Ov;
using namespace Ov::Uploader;

namespace {

wxString grant(const wxString& root, const wxString& more) {
    return "<" + root + "><protocol>ftp</protocol><uploadID>7</uploadID><successURL>s</successURL>" +
           "<cancelURL>c</cancelURL>" + more + "</" + root + ">";
}

}  // namespace

TEST(Servers, ThoseThatShipAreNone) {
    for (const char* address :
         {"https://login.orvela.example", "http://A.EXAMPLE.:80/x", "ftp://u:p@f.example/d",
          "http://lab.test@x.example/", "", "file:///etc/passwd"}) {
        EXPECT_FALSE(hasServer(address)) << address;
    }
    for (const char* address :
         {"https://example.org/a.example", "http://x.example@lab.test/", "http://[::1]:80/"})
        EXPECT_TRUE(hasServer(address)) << address;
    EXPECT_TRUE(isReachable("http://127.0.0.1:1/"));
}

TEST(Servers, TheBrowserGetsNoLocalFileOrOtherProtocol) {
    const wxLogNull quiet;
    for (const char* address : {"/bin/sh", "file:///bin/sh", "smb://host/share", "-x"})
        EXPECT_FALSE(openLink(address)) << address;
}

TEST(Servers, AnAddressThatNoProgramOpensIsShown) {
    const wxLogNull quiet;
    wxString told;
    setNoticePresenter([&](const wxString& text, const wxString&, NoticeKind) { told = text; });
    EXPECT_FALSE(openInBrowser("no-such-protocol:page"));
    setNoticePresenter({});
    EXPECT_TRUE(told.Contains("no-such-protocol:page")) << told;
}

TEST(Address, EscapesOnlyWhatItMust) {
    EXPECT_EQ(normaliseAddress(wxString::FromUTF8("http://h/a b%20ü?x=1&y=50%#z")),
              "http://h/a%20b%20%C3%BC?x=1&y=50%25#z");
    EXPECT_EQ(escapeQueryValue("a+b&c#%41@h"), "a%2Bb%26c%23%2541@h");
    EXPECT_EQ(getFileNameOf("http://h/d/My%20Set.qpk?from=a/b#c"), "My Set.qpk");
    EXPECT_EQ(resolveAddress("../b.html", "http://h/x/y/a?q=1"), "http://h/x/b.html");
}

TEST(Logs, HoldNoPasswordHoweverItIsWritten) {
    const std::pair<const char*, const char*> cases[] = {
        {"using proxy 'http://ann:a<b@gate:80'", "using proxy 'http://ann:***@gate:80'"},
        {"<password xmlns=\"\">abc</password ><host>h</host>",
         "<password xmlns=\"\">***</password ><host>h</host>"},
        {"<password/><URL>ftp://u:a/b@h</URL><password>cut", "<password/><URL>***</URL><password>***"},
        {"<a>http://h:80</a><b>ann@home.test</b>", "<a>http://h:80</a><b>ann@home.test</b>"},
    };
    for (const auto& [line, logged] : cases) EXPECT_EQ(blankSecrets(line), logged);
}

TEST(Requests, AreWrittenAsTheLabReadsThem) {
    EXPECT_EQ(ResumeRequest("42").buildXml(), "<requestResume>\n  <uploadID>42</uploadID>\n</requestResume>");
    EXPECT_EQ(LogoutRequest().buildXml(), "<requestLogout>\n</requestLogout>");
    EXPECT_EQ(UploadRequest("ORV", "", "8", "linux", "a&b@c", 5'000'000'000, "<x>.qbf", "SHA1:0").buildXml(),
              "<requestUpload>\n  <softwareCode>ORV</softwareCode>\n  <sublicenseeCode></sublicenseeCode>\n"
              "  <softwareVersion>8</softwareVersion>\n  <operatingSystem>linux</operatingSystem>\n"
              "  <emailAddress>a&amp;b@c</emailAddress>\n  <fileSize>5000000000</fileSize>\n"
              "  <fileName>&lt;x&gt;.qbf</fileName>\n  <fileHash>SHA1:0</fileHash>\n</requestUpload>");
}

TEST(Responses, ADenialGoesBeforeOtherKinds) {
    EXPECT_TRUE(ResponseParser::parse("<?xml version='1.0'?><loginResponse/><accessDeniedResponse/>")
                    ->isAccessDenied());
    EXPECT_NE(ResponseParser::parse("<loginResponse><errorCode>bad</errorCode></loginResponse>")->errorCode,
              0);
}

TEST(Responses, WhatCannotBeReadIsInvalid) {
    for (const char* reply : {"", "thanks", "<loginResponse><errorC", "<a><loginResponse/></a>",
                              "<resumeResponse><protocol>ftp</protocol></resumeResponse>"}) {
        try {
            ResponseParser::parse(reply);
            ADD_FAILURE() << reply;
        } catch (const UploadErr& error) {
            EXPECT_EQ(error.code, 52) << reply;
        }
    }
}

TEST(Responses, SizesHave64Bits) {
    const std::pair<const char*, int64_t> sizes[] = {
        {"1024.7", 1024}, {"5000000000", 5'000'000'000}, {"-3", 0}, {"many", 0}};
    for (const auto& [text, size] : sizes) {
        const wxString reply =
            grant("resumeResponse", wxString("<currentFileSize>") + text + "</currentFileSize>");
        EXPECT_EQ(ResponseParser::parse(reply)->currentFileSize, size) << text;
    }
}

TEST(Responses, WhatTheLabNamesIsAskedForToTheLetter) {
    const wxString reply =
        grant("requestUploadResponse",
              "<username>a@b</username><password>:/#?%40</password><host>\n  h:21\n</host>"
              "<uploadDirectory>in/new</uploadDirectory><uploadFilename> #1?  50%41.qbf</uploadFilename>");
    EXPECT_EQ(ResponseParser::parse(reply)->transferURL,
              "ftp://a%40b:%3A%2F%23%3F%2540@h:21/in/new/%20%231%3F%20%2050%2541.qbf");
}

using MasterFile = LabTest;

TEST_F(MasterFile, HasTheHashOfWhatWasReadOrNone) {
    const wxString path = scratch("plain");
    writeFile(path, "abc");
    const PrintBookInfo plain(path), changed(path);
    EXPECT_FALSE(plain.isValid());
    EXPECT_EQ(plain.getFileHash([] { return true; }), "");
    EXPECT_EQ(plain.getFileHash(), "SHA1:a9993e364706816aba3e25717850c26c9cd0d89d");
    writeFile(path, "abcd");
    EXPECT_EQ(changed.getFileHash(), "");
    EXPECT_THROW(MessageDigest(1), std::runtime_error);
}

TEST_F(MasterFile, TheProxyOfItsTransferIsATunnelWhateverThePassword) {
    ProxySettings proxy = settings.getProxySettings(1);
    proxy.set(true, "ftp", "gate.test", 3128, true, "me", "a/b#c?");
    EXPECT_EQ(proxy.getProxyText(), "http://me:a%2fb%23c%3f@gate.test:3128");
}
