#pragma once
#include <cstdint>
#include <string_view>

#include "engine/packet.h"

// Binds a packet to the one function that receives it. A data module writes, beside the function,
//
//     const Receives<&MailDataModule::receiveMailList> receivesMailList{mailData};
//
// and is called with whole packets only: one that ends too early is dropped before it can touch the player's state.
class Receiver {
public:
    Receiver(const Receiver&) = delete;
    Receiver& operator=(const Receiver&) = delete;

protected:
    explicit Receiver(std::uint16_t packetID);
    ~Receiver() = default;

private:
    friend class NetEventListeners;
    // False if the packet ends before its fields do.
    virtual bool receive(std::string_view fields) const = 0;

    std::uint16_t packetID_;
    const Receiver* next_;
};

template <auto Function>
class Receives;
template <class Module, class Packet, void (Module::*Function)(const Packet&)>
class Receives<Function> final : Receiver {
public:
    explicit Receives(Module& module) : Receiver(Packet::packetID), module_(module) {}

private:
    bool receive(std::string_view fields) const override {
        Packet packet;
        if (!engine::decode(fields, packet)) return false;
        (module_.*Function)(packet);
        return true;
    }
    Module& module_;
};

class NetEventListeners {
public:
    // Packets that come earlier than this find nobody: start-up calls it once all game tables are read.
    void regHandlers();
    // Hands a packet to its receiver. False if it can't be understood: one without a receiver is dropped, with a line
    // in the debug log, and one that ends too early. What comes for a player (ids above UserInfoPacketID) while nobody
    // is logged in is dropped without a word.
    bool dispatchNetPacket(std::uint16_t packetID, std::string_view fields) const;

private:
    bool bound_ = false;
};
extern NetEventListeners netEventListeners;
