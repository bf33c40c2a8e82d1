#pragma once
#include "Reading/DocumentReader.h"
#include "Tasks/Task.h"

enum class BulletinScreenAction { Exit, Previous, Next };
enum class BulletinNoticeStyle { Note, Scrap, Organic, ArtDeco, Jagged };

using BulletinPageLine = DocumentBodyLine;

// The text of one notice.
struct BulletinPage {
    std::vector<HintSpannedText> Title;
    std::vector<BulletinPageLine> BodyLines;
};

class IBulletinScreenView {
public:
    virtual ~IBulletinScreenView() = default;
    virtual void Show() = 0;
    // Instead of notices.
    virtual void ShowMessage(const std::string& message) = 0;
    virtual void Hide() = 0;
    // Of the two notices that are seen beside the first while the board opens.
    virtual void SetNeighborStyles(BulletinNoticeStyle previous, BulletinNoticeStyle next) = 0;
    virtual void ShowPage(const BulletinPage& page, const std::string& sectionName, BulletinNoticeStyle style) = 0;
    virtual Task<BulletinScreenAction> WaitForActionAsync(CancelToken token) = 0;
};
