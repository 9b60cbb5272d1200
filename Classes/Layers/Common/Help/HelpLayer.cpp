/*
 * Groups the help table by category and joins the two halves of the page. The category list on the
 * left calls back into this page, which picks the entry ids and hands them to the content on the
 * right.
 */
#include "Classes/Layers/Common/Help/HelpLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Help/CatalogLayer.h"
#include "Classes/Layers/Common/Help/ContentLayer.h"

namespace game {
namespace {

constexpr engine::Point kCatalogPlace{20, 20};

}  // namespace

bool HelpLayer::init(int priority) {
  // The catalogue is global and outlives the page, so it is filled just once; filling it again
  // would list the entries twice. Both halves read it, so this precedes their creation.
  if (auto& catalogue = global().helpCatalogue; catalogue.empty()) {
    for (const helpRecord& entry : GetTable().help) catalogue[entry.category].push_back(entry.id);
  }
  MenuBaseLayer::init(priority);
  placeInSystemMenu();

  const auto catalog = CatalogLayer::create(this, priority);
  catalog->setPosition(kCatalogPlace);
  add(catalog);
  const auto content = ContentLayer::create(priority);
  content->setPosition(kCatalogPlace + engine::Point(catalog->size().width, 0));
  add(content);
  // A plain pointer is enough, since the layer was added as a child and is held by this page.
  content_ = content;
  return true;
}

void HelpLayer::showRightContent(int category) {
  const auto& catalogue = global().helpCatalogue;
  if (const auto entries = catalogue.find(category); entries != catalogue.end())
    content_->updateContent(entries->second);
}

void HelpLayer::showSearchResult(std::string_view text) {
  std::vector<int> found;
  for (const auto& [category, entries] : global().helpCatalogue) {
    for (const int id : entries) {
      const std::string title = localText(GetTable().help.row(id).titleText);
      // The match is by exact bytes, so case counts. An empty text is found in any title and lists
      // all entries.
      if (title.find(text) != std::string::npos) found.push_back(id);
    }
  }
  content_->updateContent(found);
}

}  // namespace game
