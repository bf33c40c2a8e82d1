// A tree of elements written in XML, to be made as often as wanted: a whole document, or the row of a list.
//
//     <Element class="card-body">
//         <Label name="title" class="text-h2" text="Hola"/>
//     </Element>
#pragma once
#include <memory>
#include <string>
#include <string_view>

class Assets;
class Element;
class ElementTypes;

class ElementTemplate {
public:
    // The source names the document in errors, which are std::runtime_error with file, line and what was expected.
    static std::shared_ptr<ElementTemplate> Parse(const std::string& text, std::string_view source);
    static std::shared_ptr<ElementTemplate> Load(Assets& assets, const std::string& path);
    ~ElementTemplate();

    std::shared_ptr<Element> Make(const ElementTypes& types) const;

private:
    struct Document;
    ElementTemplate() = default;
    std::unique_ptr<Document> _document;
};
