using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>Changes the player's name. The plate on their door shows it as they type, and hangs askew while the name isn't valid.</summary>
public sealed class ChangeNamePopup : BasePopup
{
    private const string DRAFT = "name";
    private const float ASKEW = -7;
    private const float WIDTH = 560;

    private Label? m_Plate;
    private FormField? m_Name;
    private Label? m_TimeLeftText;
    private Button? m_Change;

    private static NameKeeper Names => NameKeeper.Instance;
    private static string CurrentName => UserManager.Instance.Information.Name;
    private bool CanBeTaken => m_Name is { } name && ChangeCharacter.CanBeName(name.Value.Trim()) && name.Value.Trim() != CurrentName;

    protected override Node Build()
    {
        m_Plate = new Label(CurrentName, TextLook.DarkBold, 26)
        { Name = "Plate", Y = -11, Size = new Vector2(140, 52), Smallest = 10, Wraps = true, PrefersOneLine = true, LineHeight = 1 };
        m_Name = new FormField(default, Text.Key("NEW_NAME_HINT"), WIDTH) { Name = "NewName", Position = new Vector2(240, 36) };
        m_Name.Line.Limit = ChangeCharacter.LONGEST;
        Drafts.Instance.Attach(DRAFT, m_Name.Line);
        m_Name.Line.Changed += _ => Judge();
        m_Name.Line.Submitted += _ => ChangeClicked();
        m_TimeLeftText = new Label("", TextLook.Dark, 25) { Name = "TimeLeft", Pivot = Anchors.Left, Y = -50, MaxWidth = WIDTH - 54 };
        m_Change = new Button("ui/btn_orange", Text.Key("PUT_IT_UP"), ChangeClicked, 44)
        { Name = "ChangeButton", Size = new Vector2(WIDTH, 120), Position = new Vector2(240, -186) };
        var panel = new PopupPanel(Text.Key("CHANGE_NAME"), Hide)
        {
            Size = new Vector2(1160, 660),
            Y = -8,
            Content =
            {
                new Frame("ui/frame_sheet")
                {
                    Size = new Vector2(408, 472),
                    Position = new Vector2(-316, -14),
                    Content =
                    {
                        new Image("people/door", 368) { Y = 32 },
                        m_Plate,
                        new Label(Text.Key("YOUR_DOOR"), TextLook.Faint, 24) { Y = -194, MaxWidth = 340 },
                    },
                },
                new Label(Text.Key("CHANGE_NAME_QUESTION"), TextLook.DarkBold, 36) { Pivot = Anchors.Left, Position = new Vector2(-38, 166), MaxWidth = WIDTH },
                new Label(Text.Key("CHANGE_NAME_RULE"), TextLook.Faint, 24) { Pivot = Anchors.Left, Position = new Vector2(-38, 118), MaxWidth = WIDTH },
                m_Name,
                new Image("icons/clock") { Name = "Clock", Size = new Vector2(44), Position = new Vector2(-16, -50) },
                m_TimeLeftText,
                m_Change,
            },
        };
        ShowTimeLeft();
        return panel;
    }

    protected override void OnAppeared() => m_Name?.Write();

    protected override void OnEnable() => Hear(TimeEvents.OnSecondPassed, ShowTimeLeft);

    /// <summary>
    /// Shows how long the player has to wait until they can change their name again. The input field is disabled while they wait, and if
    /// the server refuses any new name.
    /// </summary>
    private void ShowTimeLeft()
    {
        if (m_TimeLeftText is null || m_Name is null) return;
        var left = Names.SecondsUntilChange;
        m_TimeLeftText.Parent?.Find("Clock")?.Active = left > 0;
        m_TimeLeftText.X = left > 0 ? 14 : -38;
        m_TimeLeftText.Text = left > 0 ? Text.Key("NEXT_NAME_IN_X", ("TIME", Times.FormatTimeDays(left)))
            : Names.IsDisabled ? Text.Key("NAME_CHANGE_EDIT_DISABLED_MESSAGE") : default;
        m_Name.Line.Interactable = left <= 0 && !Names.IsDisabled;
        Judge();
    }

    private void Judge()
    {
        if (m_Name is null || m_Plate is null) return;
        var written = m_Name.Value.Trim();
        m_Plate.Text = written.Length > 0 ? written : CurrentName;
        if (!PlainText.CanBeRead(written) && !m_Name.IsWrong) m_Name.Refuse(Text.Key("NAME_UNKNOWN_LETTERS"));
        m_Change?.Interactable = m_Name.Line.Interactable && CanBeTaken;
        Hang(isStraight: written.Length == 0 || CanBeTaken && !m_Name.IsWrong);
    }

    private async void ChangeClicked()
    {
        if (m_Change is not { IsReady: true } change || m_Name is null) return;
        var (field, name) = (m_Name, m_Name.Value);
        CharacterChanged? answer = null;
        await change.Locked(async () =>
        {
            answer = await Names.Change(name.Trim());
            if (answer is { NameAllowed: true }) Drafts.Instance.End(DRAFT, name);
        });
        // While the server was asked, the player may have closed this popup and opened it again.
        if (IsDestroyed || !IsOpen || field != m_Name) return;
        if (answer is { NameAllowed: true })
        {
            Hide();
            return;
        }
        if (answer is not null) field.Refuse(Text.Key("NAME_NOT_ALLOWED_MESSAGE"));
        if (Names.IsDisabled) field.Value = "";
        ShowTimeLeft();
        field.Write();
    }

    private void Hang(bool isStraight)
    {
        Tween.Kill(m_Plate!);
        m_Plate!.TweenRotation(isStraight ? 0 : ASKEW, 0.15f, Ease.OutBack);
    }
}
