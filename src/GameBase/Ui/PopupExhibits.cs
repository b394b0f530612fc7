using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net;
using Quillfern.Protocol.Hosting;

namespace Quillfern.GameBase.Ui;

/// <summary>The gallery's exhibits of the popups that all features use. Each popup is shown over a picture.</summary>
public static class PopupExhibits
{
    private const string SAMPLE_REASON = "The server can't start: Access to the path '/home/ada/.local/share/Quillfern/server' is denied.";

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        Over("village", "MessagePopup",
            ("Message", static popups =>
                popups.Show(new MessagePopupParams { Title = "A letter for you", Message = "The robin was here while you were away." })),
            ("Long", static popups => popups.Show(new MessagePopupParams
            {
                Title = Text.Key("USER_ALREADY_LOGGED_IN_TITLE"),
                Message = string.Join(' ', Enumerable.Repeat("A long message goes on in further lines, and the paper grows with it.", 6)),
                ButtonText = Text.Key("TRY_AGAIN"),
                ShowCloseButton = true,
            })),
            ("Name", static popups => popups.Show(new MessagePopupParams
            {
                Title = "<size=500>x",
                Message = Text.Key("TABLE_AND_BLINDS", ("TABLE", "<size=500>x {0} {[TABLE]}"), ("BLINDS", "{[TABLE]}")),
            }))),
        Over("village", "ErrorMessagePopup",
            ("Without button", static popups => popups.Show(new ErrorMessagePopupParams
            {
                Title = Text.Key("MAINTENANCE"),
                Message = Text.Key("MAINTENANCE_GENERIC_MESSAGE"),
                ShowButton = false,
            }))),
        Over("garden", "DecisionPopup",
            ("Leave", static popups => popups.Show(Question)),
            ("Long words", static popups => popups.Show(Question with
            {
                Title = "Möchtest du die Warteschlange wirklich verlassen?",
                NoText = "Lieber noch sitzen bleiben",
                YesText = "Zurück in die Eingangshalle",
            })),
            ("Locked", static popups => popups.Show(Question with { LockYes = true }))),
        Over("garden", "CashGameLeaveDecisionPopup",
            ("Won", static popups => popups.Show(new CashGameLeave(static () => 65_500, Text.Key("LEAVE_SURE"), static () => Task.CompletedTask))),
            ("Won much", static popups => popups.Show(
                new CashGameLeave(static () => 1_234_567_890, LeaveQuestion.Describe(Text.Key("LEAVE_SURE_BET")), static () => Task.CompletedTask)))),
        Over("village", "ConnectionPopup",
            ("Trying", static popups => popups.Show(new ConnectionTrouble("NO_CONNECTION_SERVER_3"))),
            ("Lost", static popups => popups.Show(new ConnectionTrouble("NO_CONNECTION_SERVER_2", static () => { }))),
            ("Full disk", static popups => popups.Show(LocalServerWatch.Explain(new(ServerEnd.DiskFull, "")))),
            ("Locked disk", static popups => popups.Show(LocalServerWatch.Explain(new(ServerEnd.ReadOnly, SAMPLE_REASON)))),
            ("Data in use", static popups => popups.Show(LocalServerWatch.Explain(new(ServerEnd.DataInUse, "")))),
            ("Address in use", static popups => popups.Show(LocalServerWatch.Explain(new(ServerEnd.AddressInUse, "")))),
            ("Newer data", static popups => popups.Show(LocalServerWatch.Explain(new(ServerEnd.NewerData, "")))),
            ("No server", static popups => popups.Show(LocalServerWatch.Explain(new(ServerEnd.Unknown, SAMPLE_REASON))))),
        Over("garden", "ReconnectingPopup", ("Waiting", static popups => popups.Show<ReconnectingPopup>())),
        Over("village", "RewardPopup",
            ("Chips", static popups => popups.Show(new Reward(RewardType.Chips, Text.Key("VAULT_REWARD"), 25_000)
            {
                Note = Text.Key("LEAGUE_ADDS_X", ("LEAGUE", Text.Key("LEAGUE_0_RANK", ("RANKINDEX", "II"))), ("PERCENT", "10%")),
                Bonus = 2_500,
            })),
            ("Money", static popups => popups.Show(new Reward(RewardType.HalvestraMoney, Text.Key("COUPON_REWARD"), 1_250))),
            ("Thing", static popups => popups.Show(
                new Reward(new RewardType("items/chest_golden") { IsThing = true, Name = Text.Key("CHEST_GOLDEN") }, Text.Key("COUPON_REWARD"), 3)))),
        Over("village", "QuitGamePopup", ("Question", static popups => popups.Show<QuitGamePopup>())),
    ];

    /// <summary>Shows a popup over the evening backdrop, in each of its states.</summary>
    public static Exhibit Of(string name, params (string Name, Action<IPopupManager> Show)[] states) => Over(static () => new Backdrop(), name, states);

    /// <summary>Shows a popup that has only one state and needs nothing but its arguments.</summary>
    public static Exhibit Open(string name, Action<IPopupManager> show) => new(name, () =>
    {
        var popups = new PopupLayer();
        show(popups);
        return new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, popups } };
    });

    private static DecisionPopupParams Question => new()
    {
        Title = Text.Key("LEAVE_TABLE"),
        Message = Text.Key("LEAVE_SURE"),
        NoText = Text.Key("STAY"),
        YesText = Text.Key("LEAVE"),
        YesPicture = "ui/btn_red",
    };

    private static Exhibit Over(string scene, string name, params (string Name, Action<IPopupManager> Show)[] states) =>
        Over(() => new Image("scenes/" + scene) { Stretch = 0, Scaling = Scaling.Cover }, name, states);

    private static Exhibit Over(Func<Node> scene, string name, (string Name, Action<IPopupManager> Show)[] states) => new(
        name,
        () => new Node { Stretch = 0, Content = { scene(), new PopupLayer { Name = "Popups" } } },
        [.. states.Select(static state => new ExhibitState(state.Name, node => state.Show((PopupLayer)node.Children[1])))]);
}
