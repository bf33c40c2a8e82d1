#pragma once
#include "Tasks/Task.h"

#include <functional>
#include <memory>

// Jobs of high priority begin before all others that wait.
enum class JobPriority { Normal, High };

// Runs plain functions on other threads. What they return comes back to the loop's thread.
class ThreadPool {
public:
    explicit ThreadPool(Loop& loop, int threads = 2);
    ~ThreadPool();  // waits for the running jobs and cancels those that haven't begun
    ThreadPool(const ThreadPool&) = delete;

    // The function must capture nothing by reference: the caller may be gone when it runs.
    template <class Function>
    auto Run(Function function, JobPriority priority = JobPriority::Normal) -> Task<std::invoke_result_t<Function&>> {
        using Value = std::invoke_result_t<Function&>;
        struct TypedJob final : Job {
            explicit TypedJob(Function work) : Work(std::move(work)) {}
            void Run() override {
                if constexpr (std::is_void_v<Value>)
                    Work();
                else
                    Left = Work();
            }
            void Finish() override {
                if (Failure)
                    Done.Fail(std::move(Failure));
                else if constexpr (std::is_void_v<Value>)
                    Done.Complete();
                else
                    Done.Complete(std::move(*Left));
            }
            Function Work;
            std::optional<std::conditional_t<std::is_void_v<Value>, char, Value>> Left;
            Completion<Value> Done;
        };
        auto job = std::make_unique<TypedJob>(std::move(function));
        auto result = job->Done.Result();
        job->Priority = priority;
        Add(std::move(job));
        return result;
    }

private:
    // Made, finished and freed on the loop's thread.
    struct Job {
        virtual ~Job() = default;
        virtual void Run() = 0;
        virtual void Finish() = 0;
        JobPriority Priority = JobPriority::Normal;
        std::exception_ptr Failure;
        std::shared_ptr<void> IsOpen;
    };
    struct State;

    void Add(std::unique_ptr<Job> job);
    void Work();

    Loop& _loop;
    std::unique_ptr<State> _state;
};
