/*
 * Lets a developer tune a scripted skill effect and watch it at once. The constructor fills
 * `tabs_` with the parameters of three effect types; `showTab` rebuilds the side panel for one of
 * them, and its sliders write straight into that tab, so the values outlast a change of tab.
 * `play` turns the current tab into a property dictionary and has the caster perform it on the
 * target. Buttons and sliders hold references into `tabs_`, so its elements must stay where they
 * are once `init` has run.
 */
#include "Classes/Scene/Fight/SkillEditorLayer.h"

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Scene/Fight/EditorsLayer.h"
#include "Classes/Util/Format.h"
#include "DataContract.pb.h"
#include "engine/base/PropertyList.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Gauge.h"
#include "engine/draw/Label.h"
#include "engine/scene/Actions.h"
#include "engine/ui/MenuItem.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Label;
using engine::Property;
using engine::Ref;

constexpr float kPanelWidth = 192, kPanelMargin = 12;
constexpr float kCaptionHeight = 28, kSliderHeight = 26;
constexpr int kMaskZ = 100;
constexpr int kTestHero = 0, kTestHp = 100;
constexpr int kCasterColumn = 2, kTargetColumn = 5;

// A track with a thumb that a finger moves.
class Slider : public engine::Node {
 public:
  // Both fractions run from 0 to 1.
  bool init(float fraction, std::function<void(float)> onMoved) {
    const std::string folder = "ui/layers/SkillEditorLayer/";
    const auto track = engine::Sprite::create(folder + "sliderTrack.png");
    progress_ = engine::Gauge::create(folder + "sliderProgress.png");
    thumb_ = engine::Sprite::create(folder + "sliderThumb.png");
    // Checked before the track's width is used, and before any of the three becomes a child.
    if (!track || !progress_ || !thumb_) return false;
    // The height is the constant and not that of the picture, so that the lines of the panel stack
    // evenly.
    setSize({track->size().width, kSliderHeight});
    addAt(*this, track, size().center());
    addAt(*this, progress_, size().center());
    addAt(*this, thumb_, size().center());
    // `show` moves the pictures without calling `onMoved_`, so opening a tab leaves the values
    // untouched.
    show(fraction);
    onMoved_ = std::move(onMoved);
    setTouch(engine::TouchMode::Single);
    return true;
  }

  bool onTouchBegan(engine::Touch& touch) override {
    if (!isHitAt(touch.location)) return false;
    // A tap counts as a first move, so the thumb jumps to the finger at once.
    onTouchMoved(touch);
    return true;
  }

  void onTouchMoved(engine::Touch& touch) override {
    // The finger may slide past either end: on a track 160 wide, x = 200 gives 1 and x = -10 gives
    // 0.
    const float fraction = std::clamp(touch.in(this).x / size().width, 0.0f, 1.0f);
    show(fraction);
    onMoved_(fraction);
  }

 private:
  void show(float fraction) {
    // The gauge takes percent and the thumb a distance: a fraction of 0.25 on a track 160 wide is
    // 25 percent and x = 40.
    progress_->setPercent(100 * fraction);
    thumb_->setX(size().width * fraction);
  }

  Ref<engine::Gauge> progress_;
  Ref<engine::Sprite> thumb_;
  std::function<void(float)> onMoved_;
};

// Adds the name of a line, and gives the label for its value.
Label* addCaption(engine::Node& panel, std::string_view name, float top) {
  const float y = top - kCaptionHeight / 2;
  addAt(panel, Label::create(name, {.font = "impact", .size = 24}), {kPanelMargin / 2, y}, {0, 0.5f});
  // Starts empty; the caller fills it, first at once and then whenever the slider moves.
  const auto value = Label::create("", {.font = "impact", .size = 18, .color = {255, 223, 140}});
  addAt(panel, value, {kPanelWidth - kPanelMargin / 2, y}, {1, 0.5f});
  return value;
}

void addSlider(engine::Node& panel, float top, float fraction, std::function<void(float)> onMoved) {
  addAt(panel, engine::make<Slider>(fraction, std::move(onMoved)), {kPanelWidth / 2, top}, {0.5f, 1});
}

}  // namespace

// A parameter lists its key, start value, least and most; a final `true` restricts it to whole
// numbers. The keys go into the script exactly as written here. A colour after the parameters
// gives the tab its colour picker, which only BackMask has.
SkillEditorLayer::SkillEditorLayer()
    : tabs_{{"BackMask",
             SkillEditorType::BackMask,
             {{"attachTime", 0, 0, 3},
              {"inTime", 1, 0, 3},
              {"outTime", 1, 0, 3},
              {"keepTime", 1, 0, 3},
              {"opacity", 255, 0, 255, true}},
             engine::Color(112, 27, 22)},
            {"Shake",
             SkillEditorType::Shake,
             {{"attachTime", 0, 0, 3},
              {"time", 0, 0, 1},
              {"xlength", 0, 0, 100},
              {"count", 1, 1, 20, true},
              {"pre", 0, 0, 1}}},
            {"Zoom",
             SkillEditorType::Zoom,
             {{"attachTime", 0, 0, 3},
              {"inTime", 0, 0, 3},
              {"outTime", 0, 0, 3},
              {"keepTime", 1, 0, 3},
              {"scale", 1.2f, 0.5f, 3}}}} {}

SkillEditorLayer::~SkillEditorLayer() = default;

Ref<engine::Scene> SkillEditorLayer::scene() { return editor::sceneWith(create()); }

bool SkillEditorLayer::init() {
  Layer::init();
  addBattlefield();
  panel_ = engine::ColorLayer::create({69, 32, 26}, 255, {kPanelWidth, size().height});
  addAt(*this, panel_, {size().width, 0}, {1, 0}, 1);

  playItem_ = editor::addItem(*this, "Play", {size().width - 100, 100}, [this] { play(); });
  editor::addBackItem(*this, {size().width - 100, 40});
  for (const auto& [name, x] : {std::pair{"Save", 100}, {"Open", 200}}) {
    editor::addItem(*this, name, {x, size().height}, {})->setAnchor({0.5f, 1});
  }
  float x = 380;
  for (Tab& tab : tabs_) {
    // `tab` is captured as a reference to the element in `tabs_`, so the button opens the tab with
    // the values it has by then.
    editor::addItem(*this, tab.name, {x, size().height}, [this, &tab] {
      showTab(tab);
    })->setAnchor({0.5f, 1});
    x += 150;
  }
  // This also sets `tab_`, which `play` reads without a check.
  showTab(tabs_.front());
  return true;
}

void SkillEditorLayer::addBattlefield() {
  const auto field = editor::addGrid(*this, {size().width - kPanelWidth, size().height});
  const auto mask = engine::ColorLayer::create({0, 0, 0}, 0, field->size());
  mask->setVisible(false);
  // The mask waits hidden and fully transparent in the field, under the tag that `Hero` defines
  // for it.
  field->add(mask, kMaskZ, Hero::kMaskTag);

  // The two units differ only in their column; the target belongs to `Player` as well.
  const auto addUnit = [&](int column) {
    HeroInfo info;
    info.set_dataid(kTestHero);
    info.set_col(column);
    info.set_owner(Player);
    info.set_hp(kTestHp);
    const auto unit = Hero::create(&info, {editor::kCell, editor::kCell}, field, Hero::kNoFight);
    field->add(unit);
    return unit;
  };
  caster_ = addUnit(kCasterColumn);
  target_ = addUnit(kTargetColumn);
}

void SkillEditorLayer::showTab(Tab& tab) {
  tab_ = &tab;
  // Takes away the old sliders together with the labels that their callbacks write to.
  panel_->removeAll();
  float top = panel_->size().height - kPanelMargin;
  addAt(*panel_, Label::create(tab.name, {.size = 28, .color = {255, 223, 140}}), {kPanelWidth / 2, top},
        {0.5f, 1});
  top -= kCaptionHeight + kPanelMargin;
  for (Parameter& parameter : tab.parameters) top = addParameter(parameter, top);
  if (tab.color) addColorPicker(*tab.color, top);
}

float SkillEditorLayer::addParameter(Parameter& parameter, float top) {
  Label* shown = addCaption(*panel_, parameter.key, top);
  // Holds the label by plain pointer. That works because label and slider are both children of the
  // panel and are removed together.
  const auto show = [shown, &parameter] {
    shown->setText(formatText(parameter.whole ? "%.0f" : "%.2f", parameter.value));
  };
  show();
  const float range = parameter.most - parameter.least;
  // Turns the value into a fraction: a scale of 1.2 between 0.5 and 3 gives 0.7 / 2.5 = 0.28.
  // `most` must lie above `least`, or the range would be zero.
  addSlider(*panel_, top - kCaptionHeight, (parameter.value - parameter.least) / range,
            [show, range, &parameter](float fraction) {
              const float steps = parameter.whole ? 1 : 100;
              // Cuts to whole numbers or hundredths instead of rounding. A count from 1 to 20 at
              // fraction 0.5 is 10.5 and becomes 10, so 20 is reached only at the right end.
              parameter.value = std::trunc((parameter.least + range * fraction) * steps) / steps;
              show();
            });
  // One parameter takes 28 + 26 + 6 = 60, so the five of BackMask take 300.
  return top - kCaptionHeight - kSliderHeight - kPanelMargin / 2;
}

// One slider each for red, green and blue.
float SkillEditorLayer::addColorPicker(engine::Color& color, float top) {
  Label* shown = addCaption(*panel_, "color", top);
  const auto show = [shown, &color] {
    shown->setText(formatText("#%02X%02X%02X", color.r, color.g, color.b));
  };
  show();
  top -= kCaptionHeight;
  // The pointers lead into the tab's own colour, so each slider changes one part and `show` prints
  // all three.
  for (uint8_t* part : {&color.r, &color.g, &color.b}) {
    addSlider(*panel_, top, *part / 255.0f, [show, part](float fraction) {
      *part = static_cast<uint8_t>(255 * fraction);
      show();
    });
    top -= kSliderHeight;
  }
  return top;
}

void SkillEditorLayer::play() {
  // Numbers are stored as decimal text, not as numeric properties.
  const auto whole = [](int number) { return Property::ofText(std::to_string(number)); };
  Property script = Property::emptyDictionary();
  script.set("type", whole(static_cast<int>(tab_->type)));
  for (const Parameter& parameter : tab_->parameters) {
    // The cast loses nothing, as the slider has already cut the value to a whole number.
    script.set(parameter.key, parameter.whole ? whole(static_cast<int>(parameter.value))
                                              : Property::ofText(formatText("%f", parameter.value)));
  }
  if (const auto& color = tab_->color) {
    // Only the order of the three counts.
    Property parts = Property::emptyDictionary();
    parts.set("r", whole(color->r));
    parts.set("g", whole(color->g));
    parts.set("b", whole(color->b));
    script.set("color", parts);
  }
  // Stays disabled until the sequence below has ended, so that a second click cannot start the
  // effect again on the same units.
  playItem_->setEnabled(false);
  run(act::seq{act::seq(caster_->createSkillEditorAction(script, {{target_}})),
               act::call([this] { playItem_->setEnabled(true); })});
}

}  // namespace game
