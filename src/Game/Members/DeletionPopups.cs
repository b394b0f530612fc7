using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Members;

/// <summary>A popup with a suitcase on felt, and text and buttons below it.</summary>
public abstract class SuitcasePopup<T> : BasePopup<T> where T : class
{
    /// <param name="aside">Shown next to the suitcase.</param>
    protected static PopupPanel Make(Text title, Text headline, Text message, Node buttons, Node? aside = null, Action? close = null) => new(title, close)
    {
        Size = new Vector2(920, 0),
        Content =
        {
            new Column
            {
                Padding = new Edges(60, 76, 60, 48),
                Spacing = 18,
                Content =
                {
                    new Showpiece(new Vector2(800, 312), new Image("account/suitcase", 330)
                    { Position = new Vector2(aside is null ? 0 : -180, -5) }, isJoyful: false)
                    {
                        Content = { aside ?? new Node() },
                    },
                    new Label(headline, TextLook.DarkBold, 38) { MaxWidth = 780 },
                    new Label(message, TextLook.Read, 27) { Size = new Vector2(760, 0), Wraps = true, LineHeight = 1.4f, Align = Anchors.Centre },
                    new Node { Size = new Vector2(10, 8) },
                    buttons,
                },
            },
        },
    };

    protected static Text DayOf(long seconds) => Times.Date(PlayerDays.ClockAt(seconds));
}

public sealed record DeletionQuestion(Action Go) : IPopupArguments<DeletionPopup>;

/// <summary>Explains what is deleted together with the account.</summary>
public sealed class DeletionPopup : SuitcasePopup<DeletionQuestion>
{
    protected override IEnumerable<IEvent> Follows => [PopupEvents.OnLeavingCostChanged];

    protected override Node Build() => Make(
        Text.Key("DELETE_ACCOUNT"),
        Text.Key("DELETE_ACCOUNT_QUESTION"),
        Text.MarkedBy(static () => $"{Info}{(GamesController.Instance.LeavingCost is { IsEmpty: false } cost ? "<br><br>" + cost : "")}"),
        new AnswerRow(Text.Key("STAY"), Hide, Text.Key("DELETE"), Go, "ui/btn_red"),
        close: Hide);

    private static Text Info => Text.Key("DELETE_ACCOUNT_INFO", ("CHIPS", Amounts.Written(UserManager.Instance.Information.Chips)));

    private void Go()
    {
        Hide();
        Arguments.Go();
    }
}

/// <param name="DeletedAt">Server seconds; 0 if unknown.</param>
/// <param name="HasEmail">Whether the player logs in by e-mail.</param>
public sealed record Farewell(long DeletedAt, bool HasEmail) : IPopupArguments<FarewellPopup>;

public sealed class FarewellPopup : SuitcasePopup<Farewell>
{
    protected override Node Build() => Make(
        Text.Key("FAREWELL"),
        Text.Key("ACCOUNT_WILL_BE_DELETED"),
        Kept,
        new Button("ui/btn_orange", Text.Key("ALL_RIGHT"), Hide, 42) { Name = "OkButton", Size = new Vector2(390, 112) });

    private Text Kept => Arguments switch
    {
        { DeletedAt: 0 } => Text.Key("ACCOUNT_IS_KEPT"),
        { HasEmail: true } => Text.Key("ACCOUNT_WITH_EMAIL_IS_KEPT_UNTIL_X", ("DATE", DayOf(Arguments.DeletedAt))),
        _ => Text.Key("ACCOUNT_IS_KEPT_UNTIL_X", ("DATE", DayOf(Arguments.DeletedAt))),
    };
}

/// <param name="DeletedAt">Server seconds; 0 if unknown.</param>
/// <param name="LetOtherIn">Continues with another guest of this computer. Null if the player isn't a guest.</param>
public sealed record PendingDeletion(long DeletedAt, Action Stays, Func<Task>? LetOtherIn = null) : IPopupArguments<PendingDeletionPopup>;

/// <summary>
/// Shown to a player whose account is waiting to be deleted. They can only play again after they have cancelled the deletion.
/// </summary>
public sealed class PendingDeletionPopup : SuitcasePopup<PendingDeletion>
{
    private bool m_Stays;

    public override bool DontHideOnQuit => true;

    protected override Node Build()
    {
        if (m_Stays) return Welcome();
        const int DAY = TimeManager.TIME_ONE_DAY_IN_SECONDS;
        var days = (TimeManager.Instance.SecondsUntil(Arguments.DeletedAt) + DAY - 1) / DAY;
        var time = days == 1 ? Text.Key("ONE_DAY") : Text.Key("X_DAYS", ("DAYS", days.ToString(CultureInfo.InvariantCulture)));
        var left = new Node
        {
            X = 174,
            Active = Arguments.DeletedAt > 0,
            Content =
            {
                new Label(time, TextLook.Hero, 76) { Y = 20, MaxWidth = 400 },
                new Label(Text.Key("UNTIL_ROOM_IS_CLEARED"), TextLook.Light, 26) { Y = -46, MaxWidth = 420 },
            },
        };
        var panel = Make(
            Text.Key("ATTENTION"),
            Text.Key("SUITCASE_IS_HERE"),
            Text.Key(Arguments.LetOtherIn is null ? "CANCEL_DELETION_INFO" : "GUEST_DELETION_INFO"),
            Arguments.LetOtherIn is { } letOtherIn
                ? new Row
                {
                    Spacing = 20,
                    Content =
                    {
                        new Button("ui/btn_naked", Other, letOtherIn, 30) { Name = "SomebodyElseButton", Size = new Vector2(390, 116) },
                        new Button("ui/btn_green", Text.Key("KEEP_MY_PURSE"), Cancel, 30)
                        { Name = "CancelDeletionButton", Size = new Vector2(390, 116), IsArmed = true },
                    },
                }
                : new Button("ui/btn_green", Text.Key("CANCEL_DELETION"), Cancel, 42)
                { Name = "CancelDeletionButton", Size = new Vector2(520, 116), IsArmed = true },
            left);
        var others = new OtherPlayerButton();
        // If there is a separate button for another guest, this button only leads back to the log-in.
        if (Arguments.LetOtherIn is not null) others.Text = Text.Key("BACK_TO_LOG_IN");
        panel.Add(others);
        return panel;
    }

    protected override void OnHidden() => m_Stays = false;

    /// <summary>
    /// Text of the button that continues with another guest. It contains that guest's name if they have played on this device before.
    /// </summary>
    private static Text Other => DeviceGuests.All.FirstOrDefault(static guest => guest is { LeavesAt: 0, Player: > 0 }) is { } other
        ? Text.Key("SOMEBODY_ELSE_GOES_ON", ("NAME", NameKeeper.NameOf(other.Player)))
        : Text.Key("SOMEBODY_ELSE_BEGINS");

    private static Node Welcome()
    {
        var host = new Mascot("host", new Vector2(380, 575)) { Position = new Vector2(174, -146), Scale = new Vector2(0.44f) };
        host.Play("cheer");
        return Make(Text.Key("GOOD_TO_HAVE_YOU_BACK"), Text.Key("ACCOUNT_STAYS"), Text.Key("ACCOUNT_STAYS_MESSAGE"), new Node(), host);
    }

    /// <summary>Cancels the deletion. Mr Halvestra celebrates for a moment before the game starts.</summary>
    private async Task Cancel()
    {
        if (!await AccountDeletionManager.Cancel() || IsDestroyed || !IsOpen) return;
        m_Stays = true;
        Show(Arguments);
        if (!await Waits.WaitForSeconds(1.6f, DestroyToken)) return;
        Hide();
        Arguments.Stays();
    }
}
