/*
 * Gathers the shared widgets on one page over the login screen and photographs them, together with
 * the dialogs that the page's buttons open. walkToolkit boots to the login, shows a ToolkitPage,
 * whose init builds the widgets by their row ids, and then taps the buttons by their labels. The
 * text constants join the two sides: a button's callback shows a text, and the walk waits for that
 * same constant. Dialogs are opened one at a time, and each must be gone before the next button
 * can be reached.
 */
#include "Classes/Core/Global.h"
#include "Classes/Core/Toast.h"
#include "Classes/Layers/Arena/BuyDialog.h"
#include "Classes/Layers/Common/Dialogs/MessageBoxLayer.h"
#include "Classes/Layers/Common/Dialogs/MsgBoxCommonLayer.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Layers/Common/Toolkit/LoadingProgerssBar.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/ProgressBarNode.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/TextFieldCtrl.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// The numbers are keys of rows in the layout data, where for instance the size of kLetter is
// looked up. The buttons start a new run at 800011, so an entry put among the rows above does not
// shift them.
enum Row {
  kBackdrop = 800001,
  kPanel,
  kReport,
  kLetter,
  kSwitch,
  kProgress,
  kLoading,
  kToastButton = 800011,
  kNoticeButton,
  kSuccessButton,
  kFailureButton,
  kQuestionButton,
  kBuyButton,
};

// The report tries the markup in one text: a coloured span with others nested in it, pictures set
// in the line, and a line break.
constexpr char kReportText[] =
    "{#0055251d{#00a3281a关羽}率军攻破{#001b5fa5汜水关}，缴获{pui/kit/silver.png}12800、{pui/kit/"
    "gold.png}60，"
    "三军士气大振。\n{#002c7a26帅府已可升级}，请主公定夺。}";
constexpr char kToast[] = "粮草不足，请先征收";
constexpr char kNotice[] = "服务器将在十分钟后维护，请主公及时收兵。";
constexpr char kSuccess[] = "账号绑定成功";
constexpr char kFailure[] = "两次输入的密码不一致";
constexpr char kQuestion[] = "背包已满，是否前往清理？";
constexpr char kChoice[] = "敌军已至城下，请主公定夺。";
constexpr char kGoods[] = "立即完成升级？";
constexpr int kPrice = 60;
// The message boxes and the common box get this priority. ConfirmDialog and BuyDialog are created
// without one.
constexpr int kBoxPriority = -10;

// One page with what all screens are made of.
class ToolkitPage : public Layer {
 public:
  // The panel has to be added before the rest, because the other widgets hang from it. Only the
  // backdrop and the panel are added without a parent.
  bool init() override {
    Layer::init();
    rows_.add(kBackdrop);
    const auto panel = rows_.add(kPanel);
    rows_.add(kReport, panel, {.text = kReportText});
    // The switch is put into a menu made for it, while the other rows are added to the panel
    // directly.
    rows_.add(kSwitch, addMenu(panel));
    addLetter(panel);
    addBars(panel);
    addButtons(panel);
    return true;
  }

 private:
  // The field is created by hand, so its size has to be fetched from its layout row before it is
  // placed there.
  static void addLetter(Node* panel) {
    const auto letter = TextFieldCtrl::create();
    letter->setSize(UIComponent::GetUISize(kLetter));
    letter->setPlaceHolder("写点什么吧");
    addAtRow(kLetter, panel, letter);
  }

  static void addBars(Node* panel) {
    const auto progress = ProgressBarNode::create("ui/kit/fill_own.png", 9, 420, "ui/kit/trough.png");
    addAtRow(kProgress, panel, progress);
    progress->runChg(0, 0.7f, 0.3f, 10);
    const auto loading = LoadingProgerssBar::create();
    addAtRow(kLoading, panel, loading);
    loading->updatePercent(0.8f);
  }

  // The callbacks capture nothing and use only the constants above, so they hold no pointer to the
  // page.
  void addButtons(Node* panel) {
    rows_.add(kToastButton, panel, {.onTap = [] { toast(kToast); }});
    rows_.add(kNoticeButton, panel, {.onTap = [] { ShowMsgBox(kNotice, kBoxPriority); }});
    rows_.add(kSuccessButton, panel, {.onTap = [] { ShowOKMsgBox(kSuccess, nullptr, kBoxPriority); }});
    rows_.add(kFailureButton, panel, {.onTap = [] { ShowErrMsgBox(kFailure, nullptr, kBoxPriority); }});
    rows_.add(kQuestionButton, panel, {.onTap = [] { showOnTop(ConfirmDialog::create(kQuestion)); }});
    rows_.add(kBuyButton, panel, {.onTap = [] { showOnTop(BuyDialog::create(kPrice, kGoods)); }});
  }

  // The initializer runs during construction, so the rows already know their page when init adds
  // the first of them.
  const Rows rows_{this};
};

// Taps the button, takes the picture of what opens, and closes that by a tap on `closer`.
void showDialog(Tour& tour, const char* button, const char* stop, const char* text, const char* closer) {
  tour.tapText(button);
  tour.stop(stop, text);
  tour.tapText(closer);
}

// This box has no button on the page, so the walk builds it itself. Message and buttons are set
// before it is shown, and either button would do to close it; the second is tapped.
void showCommonBox(Tour& tour) {
  const auto box = MsgBoxCommonLayer::create(kBoxPriority);
  box->setMsg(kChoice);
  box->addMenuItem("固守", "出击");
  showOnTop(box);
  tour.stop("common-box", kChoice);
  tour.tapText("出击");
}

void walkToolkit(Tour& tour) {
  tour.bootToLogin();
  tour.show(make<ToolkitPage>());
  // The tap puts the cursor into the field; the long text then shows how the field copes with more
  // than a few words.
  tour.tapNode(tour.find<TextFieldCtrl>());
  tour.type("云长吾弟：闻汝已破汜水关，甚慰。望固守关隘，待大军会合，再图虎牢。");
  tour.advance(0.5);
  tour.stop("rows", "军令台");

  tour.tapText("提示");
  tour.advance(0.5);
  tour.stop("toast", kToast);
  // The toast must be gone before the next button is tapped, or it would still be in the picture
  // of the dialog.
  tour.awaitToastsGone();

  // The three message boxes close on a tap on their own text, so the text serves as the closer
  // too. The two dialogs after them need one of their buttons.
  showDialog(tour, "通知", "message", kNotice, kNotice);
  showDialog(tour, "成功", "message-success", kSuccess, kSuccess);
  showDialog(tour, "失败", "message-failure", kFailure, kFailure);
  showDialog(tour, "询问", "confirm", kQuestion, "取消");
  showDialog(tour, "购买", "buy", kGoods, "确定");
  showCommonBox(tour);

  global().showLoadingLayer();
  tour.advance(0.2);
  // The stop waits for a text of the page beneath, since the loading layer is what the picture is
  // about and the page is still there under it. The layer is hidden again so that it does not
  // outlast the walk.
  tour.stop("waiting", "军令台");
  global().hideLoadingLayer();
}

const EnlistLeg toolkit{{"toolkit", walkToolkit}};

}  // namespace
}  // namespace desktop
