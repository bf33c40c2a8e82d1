#pragma once
#include "Logging/Failure.h"
#include "Loop/Loop.h"
#include "Server/LocalBackend.h"
#include "Tasks/Task.h"

#include <chrono>
#include <thread>

#include <gtest/gtest.h>

// A backend of its own for each test, and a loop that runs in real time while the network is at work.
class BackendFixture : public testing::Test {
protected:
    template <class Condition>
    void RunUntil(Condition condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition()) {
            ASSERT_LT(std::chrono::steady_clock::now(), end) << "nothing happened";
            Loop.StepInRealTime();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    template <class T>
    T Await(Task<T> task) {
        std::optional<T> result;
        const auto reading = [task, &result](this auto) -> Task<> { result = co_await task; }();
        RunUntil([&] { return reading.IsDone(); });
        return result.value();
    }

    LocalBackend Backend;
    ::Loop Loop;
};
