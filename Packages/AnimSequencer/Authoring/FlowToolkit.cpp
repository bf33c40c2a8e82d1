/*
 * Finds categories by name and edits the templates in them. Two handles count as the same template
 * when they share one object, which both the check before storing and the removal go by. A null
 * category makes storing and removing do nothing, and reading give an empty span.
 */
#include "AnimSequencer/Authoring/FlowToolkit.h"

#include "Records/TextCase.h"

#include <algorithm>

bool FlowToolkit::StoreCategory::IsValidTemplate(const Asset<Template>& candidate) const {
    return std::ranges::none_of(CategoryAssets, [&](const auto& element) { return element.Asset.Share() == candidate.Share(); });
}

FlowToolkit::Category FlowToolkit::GetCategoryByName(std::string_view categoryName) const {
    // New categories all start with the same name, so several may match; the first in the list
    // wins.
    const auto found = std::ranges::find_if(_storeCategories,
                                            [&](const Category& category) { return EqualAnyCase(category->Name, categoryName); });
    return found == _storeCategories.end() ? nullptr : *found;
}

bool FlowToolkit::IsEditingCategoryName() const { return std::ranges::any_of(_storeCategories, &StoreCategory::IsEditingName); }

void FlowToolkit::StopEditingCategoryName() {
    for (const Category& category : _storeCategories) category->IsEditingName = false;
}

void FlowToolkit::StoreTemplates(const Category& category, std::span<const Asset<Template>> templates, std::size_t insertIndex) {
    if (!category) return;
    std::vector<StoreCategoryElement> added;
    for (const auto& candidate : templates)
        if (category->IsValidTemplate(candidate)) added.push_back({.Asset = candidate});
    auto& elements = category->CategoryAssets;
    // An index past the end appends: with 3 elements, 10 becomes 3.
    elements.insert(elements.begin() + std::ptrdiff_t(std::min(insertIndex, elements.size())), added.begin(), added.end());
}

void FlowToolkit::RemoveTemplate(const Category& category, const Asset<Template>& removed) {
    if (!category) return;
    // The share is taken beforehand, since the argument may refer to an element of this very list,
    // which moves while others are erased.
    std::erase_if(category->CategoryAssets,
                  [gone = removed.Share()](const auto& element) { return element.Asset.Share() == gone; });
}

std::span<const FlowToolkit::StoreCategoryElement> FlowToolkit::GetStoredTemplates(const Category& category) {
    if (!category) return {};
    // A view of the category's own vector, so storing or removing can leave it dangling.
    return category->CategoryAssets;
}
