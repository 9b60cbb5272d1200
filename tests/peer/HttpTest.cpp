/*
 * Downloads files from the server's HTTP side with libcurl and compares what arrives with the list
 * files, the announcement page and the fault commands. The fixture writes one picture into a
 * temporary update folder and hands that folder to the server before a test starts. The helper
 * get() makes one blocking request and returns curl's result, the status and the body together, so
 * a test can tell a refused request from a broken transfer.
 */
#include <curl/curl.h>
#include <zlib.h>

#include "Classes/Util/MD5.h"
#include "tests/peer/PeerFixture.h"

namespace peer::test {
namespace {

using testing::HasSubstr;

const std::string kBase = "/_res/p/c/3.0";
const std::string kFile = kBase + "/Resource_Zip/iphone/hero/a.png.dat";

class Http : public PeerFixture {
 protected:
  struct Download {
    CURLcode result;
    long status = 0;
    std::string body;
  };

  Http() {
    folder.write("update/iphone/hero/a.png", picture);
    server.http().setResources(folder.path / "update");
  }

  Download get(const std::string& path, long limitMilliseconds = 60000) {
    // curl_easy_setopt is variadic, so the plus is needed to turn the lambda into a plain function
    // pointer. Returning anything but count would make curl abort the transfer.
    const auto append = +[](char* bytes, size_t, size_t count, std::string* body) {
      body->append(bytes, count);
      return count;
    };
    Download download;
    CURL* curl = curl_easy_init();
    curl_easy_setopt(curl, CURLOPT_URL, (server.http().address() + path).c_str());
    // An empty proxy string overrides proxy settings from the environment, which could otherwise
    // catch the request.
    curl_easy_setopt(curl, CURLOPT_PROXY, "");
    // Without this curl would resolve the /../ in a path itself and the server would not see it.
    curl_easy_setopt(curl, CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, limitMilliseconds);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, append);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &download.body);
    download.result = curl_easy_perform(curl);
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &download.status);
    curl_easy_cleanup(curl);
    return download;
  }

  // 5000 + 1 + 3 = 5004 bytes, the FileSize in the lists. The zero byte would cut off the end if
  // the file were handled as a C string.
  const std::string picture = std::string(5000, 'x') + '\0' + "end";
};

TEST_F(Http, TheListsDescribeTheFilesAsTheyAreServed) {
  const std::string body = get(kFile).body;
  std::string unpacked(picture.size(), 0);
  uLongf size = unpacked.size();
  uncompress(reinterpret_cast<Bytef*>(unpacked.data()), &size, reinterpret_cast<const Bytef*>(body.data()),
             body.size());
  EXPECT_EQ(unpacked, picture);

  const std::string list =
      "Id,Name,Md5,FileSize\n1,iphone/hero/a.png," + game::MD5(body).ToString() + ",5004\n";
  EXPECT_EQ(get(kBase + "/Md5List/DiffMd5List/DiffMd5List_15.17.csv").body, list);
  EXPECT_EQ(get(kBase + "/Md5List/RetainMd5List_15.csv").body, list);
  EXPECT_EQ(get(kBase + "/Resource_Zip/../scenario.txt").status, 404);
}

TEST_F(Http, TheAnnouncementIsShownAsText) {
  server.command("announce Swords & <spears>");
  EXPECT_THAT(get(HttpServer::kAnnouncementPath).body, HasSubstr("<p>Swords &amp; &lt;spears></p>"));
}

TEST_F(Http, EachFaultSpoilsOnlyTheDownloadsThatItNames) {
  const std::string good = get(kFile).body;
  const struct {
    const char* command;
    CURLcode result;
    long status;
    size_t size;
  } cases[] = {
      {"http-corrupt a.png 2", CURLE_OK, 200, good.size()},
      {"http-status a.png 500 2", CURLE_OK, 500, 0},
      {"http-cut a.png 2", CURLE_PARTIAL_FILE, 200, good.size() / 2},
  };
  for (const auto& expected : cases) {
    SCOPED_TRACE(expected.command);
    server.command(expected.command);
    EXPECT_EQ(get(HttpServer::kAnnouncementPath).status, 200);
    // The 2 that ends each command covers these two downloads; the third, below, must be whole
    // again.
    for (const Download& spoilt : {get(kFile), get(kFile)}) {
      EXPECT_EQ(std::tuple(spoilt.result, spoilt.status, spoilt.body.size()),
                std::tuple(expected.result, expected.status, expected.size));
      EXPECT_NE(spoilt.body, good);
    }
    EXPECT_EQ(get(kFile).body, good);
  }
}

TEST_F(Http, ItGoesAwayComesBackAndStopsInTheMiddleOfASlowAnswer) {
  server.command("http-away");
  // Curl gives status 0 when no response has arrived.
  EXPECT_EQ(get(kFile).status, 0);
  server.command("http-back");
  EXPECT_EQ(get(kFile).status, 200);
  server.command("http-slow a.png 3600");
  EXPECT_EQ(get(kFile, 100).result, CURLE_OPERATION_TIMEDOUT);
}

}  // namespace
}  // namespace peer::test
