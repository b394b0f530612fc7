using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <param name="Profiles">The player who is logged in, then the one to whom the newly connected account belongs.</param>
/// <param name="VerificationToken">The server's proof that the player may choose. It is sent back with their choice.</param>
/// <param name="KeptUntil"><inheritdoc cref="AccountConnected.KeptUntil" path="/summary"/></param>
public sealed record ProfileChoice(IReadOnlyList<ChooseAccountData> Profiles, string VerificationToken, long KeptUntil = 0)
    : IPopupArguments<ChooseAccountPopup>;

/// <summary>Asks a person who owns two accounts which of them to continue with.</summary>
public sealed class ChooseAccountPopup : BasePopup<ProfileChoice>
{
    private readonly Dictionary<int, Node> m_Marks = [];
    private Button? m_Select;
    private Label? m_Cost;
    private int m_SelectedUserID;

    protected override void OnShown() => Hear(PopupEvents.OnLeavingCostChanged, ShowCost);

    protected override Node Build()
    {
        m_Marks.Clear();
        m_SelectedUserID = -1;
        // Continuing as the other player means leaving the current tables, which can cost chips.
        m_Cost = new Label("", TextLook.Faint, 25)
        {
            Name = "Cost",
            Active = false,
            Size = new Vector2(1100, 0),
            Wraps = true,
            Align = Anchors.Centre,
        };
        m_Select = new Button("ui/btn_orange", Text.Key("SELECT"), SelectClicked, 42)
        {
            Name = "SelectButton",
            Size = new Vector2(640, 116),
            Interactable = false,
        };
        var message = Arguments.KeptUntil == 0
            ? Text.Key("CHOOSE_PROFILE_MESSAGE")
            : Text.Key("CHOOSE_PROFILE_KEPT", ("DATE", EmailReasons.DateOf(Arguments.KeptUntil)));
        var cards = new Row { Spacing = 32 };
        foreach (var profile in Arguments.Profiles) cards.Add(MakeItem(profile, isCurrent: profile == Arguments.Profiles[0]));
        return new PopupPanel(Text.Key("CHOOSE_PROFILE"), Hide)
        {
            Size = new Vector2(1240, 0),
            Content =
            {
                new Column
                {
                    Padding = new Edges(56, 84, 56, 44),
                    Spacing = 26,
                    Content =
                    {
                        new Label(message, TextLook.Read, 28)
                        { Size = new Vector2(900, 0), Wraps = true, LineHeight = 1.35f, Align = Anchors.Centre },
                        cards,
                        m_Cost,
                        m_Select,
                    },
                },
            },
        };
    }

    private Node MakeItem(ChooseAccountData profile, bool isCurrent)
    {
        var canChoose = !isCurrent || Arguments.KeptUntil == 0;
        var played = DateTimeOffset.FromUnixTimeSeconds((long)profile.LastTimePlayed).UtcDateTime;
        var mark = m_Marks[profile.UserID] = new Node
        {
            Active = false,
            Content = { new Frame("ui/frame_lit") { Size = new Vector2(548, 410) }, new Image("ui/tick_on", 68) { Position = new Vector2(226, 158) } },
        };
        return new Sheet(() => Choose(profile))
        {
            Name = $"Profile{profile.UserID}",
            Size = new Vector2(548, 410),
            Interactable = canChoose,
            Alpha = canChoose ? 1 : 0.5f,
            Content =
            {
                mark,
                new Label(Text.Key(isCurrent ? "CURRENT" : "OTHER"), TextLook.Faint, 25) { Y = 164, MaxWidth = 380 },
                new Face(profile.UserID, profile.AvatarURL, 196, profile.Level) { Position = new Vector2(-150, 24) },
                new Label(profile.NickName, TextLook.DarkBold, 38)
                { Pivot = Anchors.Left, Position = new Vector2(-32, 66), MaxWidth = 280 },
                new Image("icons/chips") { Size = new Vector2(44), Position = new Vector2(-12, 12) },
                new Label(Amounts.Written(profile.Chips), TextLook.DarkBold, 30)
                { Pivot = Anchors.Left, Position = new Vector2(20, 12), MaxWidth = 230 },
                new Label(Text.Key("LEVEL_X", ("LEVEL", profile.Level.ToString(CultureInfo.InvariantCulture))), TextLook.Faint, 25)
                {
                    Pivot = Anchors.Left, Position = new Vector2(-32, -36), MaxWidth = 280,
                },
                new Shade("#B8935F70") { Size = new Vector2(480, 2), Y = -122 },
                new Label(Text.Key("LAST_PLAYED_X", ("DATE", Times.Date(played))), TextLook.Faint, 24) { Y = -156, MaxWidth = 500 },
            },
        };
    }

    private void Choose(ChooseAccountData profile)
    {
        m_SelectedUserID = profile.UserID;
        foreach (var (id, mark) in m_Marks) mark.Active = id == profile.UserID;
        m_Select?.Text = Text.Key("GO_ON_AS_X", ("NAME", profile.NickName));
        m_Select?.Interactable = true;
        ShowCost();
    }

    private void ShowCost()
    {
        m_Cost?.Text = LeaveQuestion.Describe(GamesController.Instance.LogoutCost);
        m_Cost?.Active = m_SelectedUserID == Arguments.Profiles[1].UserID && !m_Cost.Text.IsEmpty;
    }

    /// <summary>The popup stays open until the game restarts. If the choice fails, a message says so.</summary>
    private Task SelectClicked() => ConnectAccountManager.Instance.ChooseProfile(m_SelectedUserID, Arguments.VerificationToken);
}
