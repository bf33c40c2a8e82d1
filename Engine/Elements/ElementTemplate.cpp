/*
 * Parses XML once and builds a new tree of elements from it at each Make. The parsed document
 * stays in the template together with its text, from which errors get their line. Building goes
 * down the nodes recursively: the type is looked up, attributes are set, then children are made
 * and added. Anything unknown on the way throws, so no partial tree is returned.
 */
#include "Elements/ElementTemplate.h"

#include "Assets/Assets.h"
#include "Elements/ElementTypes.h"
#include "Elements/StyleValueParser.h"

#include <algorithm>
#include <stdexcept>

#include <pugixml.hpp>

struct ElementTemplate::Document {
    std::string Text, Source;
    pugi::xml_document Xml;

    [[noreturn]] void Fail(std::ptrdiff_t offset, const std::string& message) const {
        const auto end = Text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(Text.size()));
        throw AssetError(Source + ":" + std::to_string(1 + std::count(Text.begin(), end, '\n')) + ": " + message);
    }

    std::shared_ptr<Element> Make(const pugi::xml_node& node, const ElementTypes& types) const {
        auto element = types.Make(node.name());
        if (!element) Fail(node.offset_debug(), "no element type '" + std::string(node.name()) + "'");
        for (const auto& attribute : node.attributes()) {
            const std::string name = attribute.name(), value = attribute.value();
            if (name == "class")
                for (const auto one : SplitOutsideBrackets(value)) element->AddClass(one);
            else if (!element->SetAttribute(name, value))
                Fail(node.offset_debug(),
                     std::string(node.name()) + " has no attribute '" + name + "', or not with '" + value + "'");
        }
        // Text between tags is a child node with an empty name, so it fails like an unknown type.
        for (const auto& child : node.children()) element->Add(Make(child, types));
        return element;
    }
};

// Defined here because the unique pointer needs the complete Document to delete it.
ElementTemplate::~ElementTemplate() = default;

std::shared_ptr<ElementTemplate> ElementTemplate::Parse(const std::string& text, std::string_view source) {
    const std::shared_ptr<ElementTemplate> made(new ElementTemplate);
    made->_document = std::make_unique<Document>(Document{text, std::string(source), {}});
    auto& document = *made->_document;
    const auto result = document.Xml.load_buffer(text.data(), text.size());
    if (!result) document.Fail(result.offset, result.description());
    if (!document.Xml.document_element()) document.Fail(0, "expected an element");
    return made;
}

std::shared_ptr<ElementTemplate> ElementTemplate::Load(Assets& assets, const std::string& path) {
    return Parse(assets.ReadBytes(path), assets.PathOf(path));
}

std::shared_ptr<Element> ElementTemplate::Make(const ElementTypes& types) const {
    return _document->Make(_document->Xml.document_element(), types);
}
