/*
 * Groups the atoms of a line into clusters, elements that each hold the texts between two allowed
 * wrapping points. One pass fills the clusters in reading order and compares each atom with the
 * one before it for the underline.
 */
#include "UI/Dialogue/HintTextDisplayHelper.h"

std::vector<std::shared_ptr<Element>> HintTextDisplayHelper::ClusterHintedText(const std::vector<HintSpannedText>& atoms,
                                                                               const ElementOwner& owner,
                                                                               const HintableText::HintHandler& hintClicked,
                                                                               const std::string& textStyle) {
    std::vector<std::shared_ptr<Element>> clusters;
    const HintSpannedText* previous = nullptr;
    for (const auto& atom : atoms) {
        // The first atom opens a cluster even without BreakBefore. A blank never has that flag
        // from HintTextLayout, so it stays at the end of the cluster before it.
        if (clusters.empty() || atom.BreakBefore) {
            clusters.push_back(std::make_shared<Element>());
            clusters.back()->AddClass("dialogue-cluster");
            clusters.back()->SetPicking(PickingMode::Ignore);
        }
        const auto text =
            clusters.back()->AddNew<HintableText>(atom.Token, atom.HasHint(), atom.HintText, textStyle, atom.HintPhrase);
        text->OnHintClicked(owner, hintClicked);
        // Without a blank between two hinted phrases, the sheet has to part their underlines.
        const bool followsHint = previous && previous->HasHint() && previous->HintPhrase != atom.HintPhrase;
        // Compared by phrase, because one phrase of several words spans several atoms and its
        // underline should run on.
        text->EnableClass("hintable-text--abutting", followsHint && atom.HasHint());
        previous = &atom;
    }
    return clusters;
}
