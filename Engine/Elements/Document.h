// Base of the components that own a document: a tree of elements made from a template, with sheets of its own.
#pragma once
#include "Assets/Asset.h"
#include "Display/Display.h"
#include "Elements/DocumentPainter.h"
#include "Elements/Element.h"
#include "Elements/ElementTemplate.h"
#include "Elements/StyleSheet.h"
#include "Scene/Component.h"

class Documents;

class Document : public Component, public IVisible {
public:
    // Made from the template at the first call, even while the object is inactive.
    Element& Root();

    // A higher order is drawn in front. Documents and canvases are sorted together.
    int SortingOrder() const { return _sortingOrder; }
    virtual void SetSortingOrder(int order) { _sortingOrder = order; }

    // Call both before Root is first used.
    void SetTemplate(std::shared_ptr<ElementTemplate> made) { _template = std::move(made); }
    void AddSheet(std::shared_ptr<StyleSheet> sheet) { _sheets.emplace_back(std::move(sheet)); }

protected:
    Documents& All() const;
    DocumentPainter _painter;

private:
    Asset<ElementTemplate> _template;
    std::vector<Asset<StyleSheet>> _sheets;
    int _sortingOrder = 0;
    std::shared_ptr<Element> _root;

public:
    using Serialised = Members<Document, &Document::_template, &Document::_sheets, &Document::_sortingOrder>;
};
