#pragma once
#include "Assets/Asset.h"
#include "Display/Texture.h"
#include "Scene/Component.h"
#include "Scene/Template.h"

#include <span>

// The palette of an editing tool: templates of animated interface pieces, in named categories.
// Operations without a category mean the active one, and do nothing while there is none.
class FlowToolkit {
public:
    struct StoreCategoryElement {
        ::Asset<Texture> Icon;
        ::Asset<Template> Asset;
        bool IsUnpacked = false;
        std::string IconPath;
    };
    struct StoreCategory {
        bool IsEditingName = false;
        std::string Name = "Category";
        Asset<Texture> Icon;
        std::vector<StoreCategoryElement> CategoryAssets;

        bool IsValidTemplate(const Asset<Template>& candidate) const;  // true for one that it doesn't hold yet
    };
    using Category = std::shared_ptr<StoreCategory>;

    Category ActiveCategory;  // stays active when it is removed

    bool HasActiveCategory() const { return ActiveCategory != nullptr; }
    void SetCategory(Category category) { ActiveCategory = std::move(category); }
    const std::vector<Category>& GetCategories() const { return _storeCategories; }
    Category CreateCategory() { return _storeCategories.emplace_back(std::make_shared<StoreCategory>()); }
    void RemoveCategory(const Category& selectedCategory) { std::erase(_storeCategories, Category(selectedCategory)); }
    Category GetCategoryByName(std::string_view categoryName) const;  // in any case
    bool HasCategory(std::string_view categoryName) const { return GetCategoryByName(categoryName) != nullptr; }
    bool IsEditingCategoryName() const;
    void StopEditingCategoryName();

    static void StoreTemplates(const Category& category, std::span<const Asset<Template>> templates, std::size_t insertIndex);
    void StoreTemplates(std::span<const Asset<Template>> templates, std::size_t insertIndex) const {
        StoreTemplates(ActiveCategory, templates, insertIndex);
    }
    static void RemoveTemplate(const Category& category, const Asset<Template>& removed);
    void RemoveTemplate(const Asset<Template>& removed) const { RemoveTemplate(ActiveCategory, removed); }
    static std::span<const StoreCategoryElement> GetStoredTemplates(const Category& category);
    std::span<const StoreCategoryElement> GetStoredTemplates() const { return GetStoredTemplates(ActiveCategory); }
    void CleanStoredTemplates() const { RemoveTemplate({}); }  // removes the elements that have lost their template

private:
    std::vector<Category> _storeCategories;

public:
    using Serialised = Members<FlowToolkit, &FlowToolkit::_storeCategories>;
};

// Marks the canvas or the camera with which such a tool draws the palette's icons.
class FlowToolkitIconCanvas final : public Component {
public:
    bool IsCamera = false;

    using Serialised = Members<FlowToolkitIconCanvas, &FlowToolkitIconCanvas::IsCamera>;
};
