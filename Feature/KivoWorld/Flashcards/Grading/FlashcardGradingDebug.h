#pragma once
#include <string>

struct GradeSpeechLexemeResult;
struct Transcription;

// A development aid, one for the process: composes what a drill listens for, what it heard and how that was graded into two
// texts for an overlay. Reports count only while the overlay is visible.
class FlashcardGradingDebug {
public:
    enum class Verdict { None, Pending, Pass, Fail, Rejected, Forced };

    inline static bool OverlayVisible = false;

    static bool HasContent() { return _hasContent; }
    static std::string HeaderText() { return _targetLine.empty() ? _heardLine : _targetLine + "\n" + _heardLine; }
    static const std::string& VerdictText() { return _verdictText; }
    static Verdict LastVerdict() { return _lastVerdict; }

    static void ReportListening(const std::string& targetWord, bool isPhrasal);
    static void ReportHeard(const Transcription& transcription);
    static void ReportNoSpeech();
    static void ReportGraded(const GradeSpeechLexemeResult& result);
    static void ReportForced(bool correct);
    static void Clear();

private:
    static bool TakesReport();
    static void SetVerdict(Verdict verdict, std::string text);

    inline static bool _hasContent = false;
    inline static std::string _targetLine, _heardLine, _verdictText;
    inline static Verdict _lastVerdict = Verdict::None;
};
