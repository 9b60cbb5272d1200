/*
 * Keeps what the player has owned, sorted into pages, and counts from the game tables how many
 * entries each page could have. Both the server's list and single additions through the hooks go
 * through the same filing, which drops ids that do not belong in the book. The filters for filing
 * and for counting have to agree, since the count sets the number of cells and the filed entries
 * fill the first of them.
 */
#include "Classes/Layers/Bag/Collections.h"

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/HeroTraining.h"

namespace game {
namespace {

constexpr int kHeroGroups = 4, kEquipmentTypes = 3;
constexpr int kFirstBaseHero = 10001, kLastBaseHero = 11000;
constexpr int kFirstListedEquipment = 500, kLastListedEquipment = 999;

const FillHooks fill([] {
  hook::addToHeroBook = [](int itemId) { HeroCardData::GetInstance()->AddHero(itemId); };
  hook::addToEquipmentBook = [](int itemId) { EquipData::getInstance()->AddEquip(itemId); };
  hook::clearBooksForRelogin = [] {
    HeroCardData::GetInstance()->clearForRelogin();
    EquipData::getInstance()->clearForRelogin();
  };
});

bool isListedEquipment(const itemRecord& item) {
  return item.type >= WEAPON && item.type <= ASSIST && item.id >= kFirstListedEquipment &&
         item.id <= kLastListedEquipment;
}

}  // namespace

bool Collection::isOn(int page, int itemPage) const {
  // A page equal to pageCount() takes in every valid item page; an item page out of range is on
  // none.
  return itemPage >= 0 && itemPage < pageCount() && (page == itemPage || page == pageCount());
}

int Collection::itemAt(int page, int index) const {
  // The index runs on across the pages that are on: with pages of 3 and 2 entries, index 4 becomes
  // 1 in the second page, and index 5 runs out and gives -1.
  for (int each = 0; each < pageCount() && index >= 0; ++each) {
    if (!isOn(page, each)) continue;
    if (index < std::ssize(pages_[each])) return std::next(pages_[each].begin(), index)->second;
    index -= static_cast<int>(pages_[each].size());
  }
  return -1;
}

bool Collection::insert(int page, int rank, int itemId) {
  // Asking whether a page is on itself is a range check, which also refuses the number that stands
  // for all pages.
  return isOn(page, page) && pages_[page].emplace(rank, itemId).second;
}

void Collection::load(std::function<void()> done) {
  if (loaded_) return done();
  server().GetHadItemIDList(requestedType_, [this, done = std::move(done)](const HadItemIDList& reply) {
    // Nobody was signed in: such a reply names no type, and has no room for a code.
    loaded_ = !reply.itemids().empty() || static_cast<int>(reply.itemtype()) == requestedType_;
    // Entries that were added before the reply stay, as the pages are not emptied here. The
    // callback runs even if the load did not count, and the next load then asks again.
    for (const auto itemId : reply.itemids()) addItem(static_cast<int>(itemId));
    done();
  });
}

void Collection::clearForRelogin() {
  for (auto& page : pages_) page.clear();
  // Without this reset the next load would return at once and leave the book empty.
  loaded_ = false;
}

HeroCardData::HeroCardData() : Collection(kHeroGroups, HEROITEM) {}

HeroCardData* HeroCardData::GetInstance() {
  static HeroCardData book;
  return &book;
}

bool HeroCardData::AddHero(int itemId) {
  const itemRecord* item = itemId >= kFirstBaseHero ? GetTable().item.find(itemId) : nullptr;
  const heroRecord* hero = item ? GetTable().hero.find(item->linkId) : nullptr;
  // Ids above the base range are evolved forms. They go back one step for each grade that
  // growthGrade lies below kUnevolvedGrowth, so two grades below means two steps down, and the
  // forms of a hero share one entry.
  if (hero && itemId > kLastBaseHero)
    hero = GetTable().hero.find(itemId - kEvolutionStep * (kUnevolvedGrowth - hero->growthGrade));
  return hero && insert(hero->group, hero->grade, hero->id);
}

int HeroCardData::maxCount(int page) const {
  return static_cast<int>(std::ranges::count_if(GetTable().hero, [&](const heroRecord& hero) {
    // Just base heroes count, to match AddHero, which files an evolved form under its base.
    return hero.id >= kFirstBaseHero && hero.id <= kLastBaseHero && isOn(page, hero.group);
  }));
}

EquipData::EquipData() : Collection(kEquipmentTypes, WEAPON) {}

EquipData* EquipData::getInstance() {
  static EquipData book;
  return &book;
}

bool EquipData::AddEquip(int itemId) {
  const itemRecord* item = GetTable().item.find(itemId);
  // Pages start at 0 for WEAPON, and maxCount uses the same test and the same subtraction.
  return item && isListedEquipment(*item) && insert(item->type - WEAPON, item->quality, itemId);
}

int EquipData::maxCount(int page) const {
  return static_cast<int>(std::ranges::count_if(GetTable().item, [&](const itemRecord& item) {
    return isListedEquipment(item) && isOn(page, item.type - WEAPON);
  }));
}

}  // namespace game
