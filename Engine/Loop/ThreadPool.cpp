/*
 * Jobs wait in one queue under a mutex; a thread takes the first, runs it without the lock and
 * posts it back to the loop, where Finish passes on its value or exception. The loop must outlive
 * the pool, whose threads post to it until they are joined.
 */
#include "Loop/ThreadPool.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

struct ThreadPool::State {
    std::mutex Mutex;
    std::condition_variable HasWork;
    std::deque<std::unique_ptr<Job>> Jobs;
    bool IsEnding = false;
    std::vector<std::thread> Threads;
};

ThreadPool::ThreadPool(Loop& loop, int threads) : _loop(loop), _state(std::make_unique<State>()) {
    for (int i = 0; i < threads; ++i) _state->Threads.emplace_back([this] { Work(); });
}

ThreadPool::~ThreadPool() {
    std::deque<std::unique_ptr<Job>> dropped;
    {
        const std::scoped_lock lock(_state->Mutex);
        _state->IsEnding = true;
        // Freed when this function returns, after the threads have ended and without the lock.
        dropped.swap(_state->Jobs);
    }
    _state->HasWork.notify_all();
    for (auto& thread : _state->Threads) thread.join();
}

void ThreadPool::Add(std::unique_ptr<Job> job) {
    // Counts as outside work until the job is freed, after Finish.
    job->IsOpen = _loop.BeginOutsideWork();
    {
        const std::scoped_lock lock(_state->Mutex);
        auto& jobs = _state->Jobs;
        // Behind jobs of equal priority: a High one goes after waiting High ones and before the
        // first Normal.
        const auto place = std::ranges::upper_bound(jobs, job->Priority, std::greater(), &Job::Priority);
        jobs.insert(place, std::move(job));
    }
    _state->HasWork.notify_one();
}

void ThreadPool::Work() {
    for (;;) {
        std::unique_ptr<Job> job;
        {
            std::unique_lock lock(_state->Mutex);
            _state->HasWork.wait(lock, [this] { return _state->IsEnding || !_state->Jobs.empty(); });
            if (_state->IsEnding) return;
            job = std::move(_state->Jobs.front());
            _state->Jobs.pop_front();
        }
        try {
            job->Run();
        } catch (...) { job->Failure = std::current_exception(); }
        // The function owns the job, so it is also freed where the loop runs it.
        _loop.Post([job = std::move(job)] { job->Finish(); });
    }
}
