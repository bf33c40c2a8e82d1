// A benchmark is a program that measures counts, or ratios of times within one run, and prints each beside its goal:
//
//     int main(int count, char** arguments) {
//         Goals goals(count, arguments);  // runs every BENCHMARK of the file, if there are any
//         goals.RatioAtMost("Publish", "VirtualCalls", 3);
//         goals.AtMost("draws in the widest view", draws, 250);
//         return goals.ExitCode();
//     }
#pragma once
#include <cmath>
#include <map>
#include <string>

#include <benchmark/benchmark.h>
#include <fmt/core.h>

class Goals {
public:
    Goals() = default;
    Goals(int count, char** arguments) {
        benchmark::Initialize(&count, arguments);
        Reporter reporter(_seconds);
        benchmark::RunSpecifiedBenchmarks(&reporter);
    }

    void AtMost(const std::string& what, double measured, double goal) {
        const bool isMet = measured <= goal;
        _missed += !isMet;
        fmt::print("  {:<6} {:<64} {:>10.{}g}   at most {:g}\n", isMet ? "met" : "MISSED", what, measured, measured < 100 ? 3 : 7,
                   goal);
    }
    // Of the processor times of two BENCHMARKs, by the names that they are printed with. One that failed misses the goal.
    void RatioAtMost(const std::string& measured, const std::string& reference, double goal) {
        AtMost(measured + " : " + reference, SecondsOf(measured) / SecondsOf(reference), goal);
    }

    int ExitCode() const { return _missed == 0 ? 0 : 1; }

private:
    struct Reporter final : benchmark::BenchmarkReporter {
        explicit Reporter(std::map<std::string, double>& seconds) : Seconds(seconds) {}

        bool ReportContext(const Context&) override { return true; }
        void ReportRuns(const std::vector<Run>& runs) override {
            for (const Run& run : runs) {
                const std::string name = run.run_name.function_name + (run.run_name.args.empty() ? "" : "/" + run.run_name.args);
                if (!run.error_occurred) Seconds[name] = run.cpu_accumulated_time / double(run.iterations);
                fmt::print("         {:<64} {}\n", name,
                           run.error_occurred ? run.error_message : fmt::format("{:>10.3f} µs", Seconds[name] * 1e6));
            }
        }

        std::map<std::string, double>& Seconds;
    };

    double SecondsOf(const std::string& name) const { return _seconds.contains(name) ? _seconds.at(name) : NAN; }

    std::map<std::string, double> _seconds;  // for one iteration
    int _missed = 0;
};
