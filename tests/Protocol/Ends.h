// The two ends of a connection for tests of the stubs: messages are carried across by hand.
#pragma once

#include <string>
#include <vector>

#include "AreaKwServiceRequester.h"
#include "AuthKwServiceRequester.h"
#include "ChatKwServiceRequester.h"
#include "DataContract.pb.h"
#include "DirectoryKwServiceRequester.h"
#include "GameKwServiceRequester.h"
#include "GameMasterKwServiceRequester.h"
#include "LoginKwServiceRequester.h"
#include "net/Connection.h"
#include "net/Frames.h"
#include "net/ProxyBase.h"

namespace net {

// A connection that keeps what is sent through it.
struct Outbox {
  std::deque<FrameQueue> sent;
  Connection connection{[this](FrameQueue& frames) { sent.push_back(std::move(frames)); }, nullptr};
};

struct End : Outbox, ProxyBase {
  // Without a link of its own, it sends into the outbox.
  End(Connection* link = nullptr) : ProxyBase(link ? link : &connection) {}
  void OnDisconnected() override {}

  FrameQueue takeSent() {
    FrameQueue frames = std::move(sent.at(0));
    sent.pop_front();
    return frames;
  }
  void receive(FrameQueue frames) { connection.Recieve(frames); }
};

// Holds every requester and notes the pushes that reach it.
struct Client : End,
                GameKwServiceRequester,
                LoginKwServiceRequester,
                ChatKwServiceRequester,
                DirectoryKwServiceRequester,
                AreaKwServiceRequester,
                AuthKwServiceRequester,
                GameMasterKwServiceRequester {
  explicit Client(Connection* link = nullptr) : End(link) {
    GameKwServiceRequester::Init();
    LoginKwServiceRequester::Init();
    ChatKwServiceRequester::Init();
    DirectoryKwServiceRequester::Init();
    AreaKwServiceRequester::Init();
    AuthKwServiceRequester::Init();
    GameMasterKwServiceRequester::Init();
  }

  void MissionChangedMsg(const MissionChangedInfo& info) override { note(info); }
  void DataChanged(const DataChangedMsg& change) override { note(change); }
  void ItemsChanged(const ItemsChangedMsg& change) override { note(change); }
  void SendNearData(const NearPlayerList& players) override { note(players); }
  void NotifyKickOff(const unsigned int& reason) override {
    pushes.push_back("kick " + std::to_string(reason));
  }
  void PushMessage2ClientByAreaPlayer(const Area_Message_One& message) override { note(message); }
  void SendAreaMessageList(const Area_Message_List& messages) override { note(messages); }
  void Broadcast(const long long& time, const std::string& from, const int& channel, const int& league,
                 const int& vip, const std::string& text) override {
    pushes.push_back(std::to_string(time) + from + std::to_string(channel) + std::to_string(league) +
                     std::to_string(vip) + text);
  }
  void SpeakFrom(const long long&, const std::string&, const std::string&, const int&, const int&, const int&,
                 const std::string& text) override {
    pushes.push_back(text);
  }
  void WorldBossType(const int& type, const int&) override {
    pushes.push_back("boss " + std::to_string(type));
  }
  void SendData(const long long&, const NearPlayerList& players) override { note(players); }
  void PushMessage2WorkerByAreaPlayer(const long long&, const Area_Message_One& message) override {
    note(message);
  }
  void HandleGetData(const DBPlayerMessage& player) override { note(player); }
  void AccountUnavailable(const std::string& filter) override { pushes.push_back(filter); }

  void note(const google::protobuf::Message& record) {
    pushes.push_back(record.GetTypeName() + "{" + record.ShortDebugString() + "}");
  }

  std::vector<std::string> pushes;
};

}  // namespace net
