using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Community;

public sealed record FairResult(CommunityChallengeResult Result) : IPopupArguments<CommunityChallengeResultPopup>;

/// <summary>
/// Shows the result of a week: the player's chest, and the points of the club and its members. If the player doesn't open the chest, it
/// opens when they close the popup. If the game ends before that, the popup appears again after the next start.
/// </summary>
public sealed class CommunityChallengeResultPopup : BasePopup<FairResult>
{
    /// <summary>Seconds after which the scene of the opened chest covers the lobby.</summary>
    private const float UNTIL_COVERED = 0.4f;

    private static readonly Vector2 m_InfoButton = new(-80, -32);
    private static readonly TextLook m_Lamp = TextLook.Dark with { Name = "LampOnPaper", Top = "#9A4E10", Bottom = "#9A4E10" };

    private bool m_Opens, m_IsOpening;
    private Routine? m_Fireworks;

    /// <summary>The latest data of this result, which says whether the chest is still closed.</summary>
    private CommunityChallengeResult Result =>
        CommunityChallengeManager.Instance.LastChallengeResult is { } last && last.LastChallengeId == Arguments.Result.LastChallengeId
            ? last : Arguments.Result;

    protected override Node Build()
    {
        var panel = new PopupPanel(Text.Key("COMMUNITY_CHAT_CHALLENGE_ENDED"), () => _ = GoOn())
        {
            Size = new Vector2(1340, 800),
            Y = -10,
            Content = { OwnPart(), new Node { Position = new Vector2(320, -14), Content = { ClubPart(), Members() } } },
        };
        if (ItemManager.Instance.GetItemData(Result.Chest.ItemReward) is { } chest) AddInfo(panel, chest);
        return panel;
    }

    /// <summary>
    /// Adds a button that shows what is in the chest. If the player hasn't earned the chest, it shows what they have missed.
    /// </summary>
    private static void AddInfo(Node panel, ItemData chest)
    {
        var info = new ItemInfo { Position = m_InfoButton + new Vector2(0, 34) };
        panel.Add(new RoundButton("ui/btn_round_blue", "icons/info", () => info.Show(chest), 64) { Name = "ChestInfoButton", Position = m_InfoButton });
        panel.Add(info);
    }

    protected override void OnEnable()
    {
        if (Result.IsChestClaimable) m_Fireworks = Run(FireworkManager.Instance.KeepCelebrating());
    }

    protected override void OnAppeared()
    {
        m_Opens = Result.IsChestClaimable;
        CommunityChallengeManager.NoteSeen(Result);
    }

    public override bool Dismiss()
    {
        _ = GoOn();
        return true;
    }

    /// <summary>Opens the chest before this popup closes, so that popups that wait for a free lobby don't appear in between.</summary>
    private async Task GoOn()
    {
        if (m_IsOpening) return;
        if (m_Opens)
        {
            await OpenChest();
            await Waits.WaitForSeconds(UNTIL_COVERED, DestroyToken);
        }
        Hide();
    }

    /// <summary>
    /// Opens the chest. This popup stays below the scene of the chest, so that the player can go on reading the result after it.
    /// </summary>
    private async Task OpenChest()
    {
        if (m_IsOpening) return;
        (m_Opens, m_IsOpening) = (false, true);
        m_Fireworks?.Stop();
        await CommunityChallengeManager.Instance.ClaimChallengeReward();
        // Without an answer, the player can press the button again. Closing the popup doesn't try again, so that they needn't wait twice.
        m_IsOpening = false;
        if (CommunityManager.Instance.UserInCommunity) Redraw();
        else Hide();
    }

    protected override void OnHidden()
    {
        if (!m_Opens || IsGameEnding) return;
        m_Opens = false;
        _ = CommunityChallengeManager.Instance.ClaimChallengeReward();
    }

    private Frame OwnPart() => new("ui/frame_felt")
    {
        Size = new Vector2(604, 660),
        Position = new Vector2(-322, -14),
        Clips = true,
        Content =
        {
            new Image("fx/rays", 900) { Y = 70, Light = true, Alpha = Result.IsEarned ? 0.4f : 0.1f },
            new Image("fx/glow", 640) { Y = 70, Light = true, Tint = Result.IsEarned ? "#FFE9A099" : "#FFE9A033" },
            new Label(Text.Key(
                "CHEST_X_OF_SIZE_Y",
                ("NAME", Fair.ChestNameOf(Fair.MetalOf(Result))),
                ("SIZE", Fair.SizeOf(Result.Chest.Title))), TextLook.Title, 44) { Y = 266, MaxWidth = 560 },
            new FairChest(Result) { Y = 70 },
            new Label(Text.Key(
                "X_FROM_YOU_Y_FROM_ALL",
                ("OWN", Amounts.Written(Result.TotalIndividualContribution)),
                ("ALL", Amounts.Written(Result.TotalCommunityPoints))), TextLook.Light, 25)
            { Y = -124, MaxWidth = 560 },
            Result.IsEarned ? new Node() : new Image("icons/lock", 150) { Y = 60 },
            Result.IsEarned ? new Node() : new Label(Text.Key("CHEST_NOT_EARNED"), TextLook.Light, 26) { Y = -226, Size = new Vector2(560, 90), Wraps = true },
            Result.IsChestClaimable ? new Button("ui/btn_orange", Text.Key("OPEN"), OpenChest, 48)
            {
                Name = "OpenFairChestButton",
                IsArmed = true,
                Size = new Vector2(380, 118),
                Y = -232,
            } : new Node(),
        },
    };

    private Node ClubPart()
    {
        var club = CommunityManager.Instance.UserCommunity;
        var room = Result.TrophyKey.Length == 0 ? 460 : 370;
        return new Node
        {
            Content =
            {
                new CommunityBadgeView(104, club?.Badge) { Position = new Vector2(-240, 268) },
                new Label(Text.Key("CLUB_CAME_IN", ("NAME", club?.Name ?? ""), ("PLACE", Fair.PlaceOf(Result.CommunityRank))), TextLook.DarkBold, 32)
                { Pivot = Anchors.Left, Position = new Vector2(-172, 284), MaxWidth = room },
                new Label(Result.TrophyKey.Length == 0 ? Text.Key("OF_ALL_CLUBS") : Text.Key("AND_WON_A_ROSETTE"), TextLook.Faint, 23)
                {
                    Pivot = Anchors.TopLeft,
                    Position = new Vector2(-172, 258),
                    Wraps = true,
                    PrefersOneLine = true,
                    LineHeight = 1.05f,
                    MaxWidth = room,
                },
                new Label(Text.Key(
                    "COMMUNITY_V2_RESULT_PARTICIPATION_COUNT",
                    ("PARTICIPANTS", $"{Result.UserScores.Count(static score => score.PersonalContribution > 0)}"),
                    ("TOTAL_MEMBERS", $"{Result.UserScores.Count}")), TextLook.Faint, 23)
                { Pivot = Anchors.Left, Position = new Vector2(-172, 194), MaxWidth = 460 },
                Result.TrophyKey.Length == 0
                    ? new Node() : new Image("prizes/rosette_" + Result.TrophyKey.ToLowerInvariant(), 70) { Position = new Vector2(252, 262) },
            },
        };
    }

    private ScrollWell Members()
    {
        var list = new Column { Spacing = 6, Padding = new Edges(8, 8), FillsAcross = true, Size = new Vector2(556, 0), Anchor = Anchors.TopLeft };
        var well = new ScrollWell { Size = new Vector2(604, 500), Y = -78, Content = { list } };
        for (var i = 0; i < Result.UserScores.Count; i++)
        {
            var row = Row(Result.UserScores[i], i + 1);
            list.Add(row);
            if (UserManager.Instance.IsUser(Result.UserScores[i].UserId)) well.Add(new OwnRowBelow(well, row, Row(Result.UserScores[i], i + 1)));
        }
        return well;
    }

    private static Frame Row(UserScore score, int place)
    {
        var (isBest, isUser) = (place == 1 && score.PersonalContribution > 0, UserManager.Instance.IsUser(score.UserId));
        return new(isUser ? "ui/frame_lit" : "ui/frame_sheet")
        {
            Size = new Vector2(0, 92),
            Content =
            {
                new Label(score.PersonalContribution > 0 ? place.ToString(CultureInfo.InvariantCulture) : "", TextLook.DarkBold, 28) { X = -248 },
                new Face(score.UserId, score.AvatarUrl, 80) { X = -188, IsAway = score.PersonalContribution == 0 },
                new Label(isUser ? Text.Key("YOU") : score.Name, TextLook.DarkBold, 26)
                {
                    Pivot = Anchors.Left,
                    Position = new Vector2(-138, isBest ? 14 : 0),
                    MaxWidth = 200,
                    Alpha = isUser || score.PersonalContribution > 0 ? 1 : 0.5f,
                },
                isBest ? new Label(Text.Key("MOST_VALUABLE_PLAYER"), m_Lamp, 20)
                { Pivot = Anchors.Left, Position = new Vector2(-138, -18), MaxWidth = 230 } : new Node(),
                new Label(score.PersonalContribution > 0 ? Amounts.Written(score.PersonalContribution) : "", TextLook.DarkBold, 26)
                { Pivot = Anchors.Right, X = 178, MaxWidth = 90 },
                score.Rewards is [var own, ..] && ItemManager.Instance.GetItemData(own.Value) is { } chest
                    ? new Image(chest.Drawing, 76) { X = 226 }
                    : new Node(),
            },
        };
    }
}
