using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>
/// Shows the metal of the player's chest, which depends on their own points, and how many points they still need for the next metal.
/// </summary>
internal sealed class OwnChest : Frame
{
    private const float WIDTH = 924, BAR = 560;

    /// <summary>How many chests fit side by side in their full size.</summary>
    private const int FITTING = 6;

    /// <summary>Width of the title beside <see cref="m_Promise"/>, and width after that text has gone.</summary>
    private const float BESIDE_PROMISE = 470, WHOLE_LINE = 870;
    private const string INFO = "ChestInfo";

    private readonly CommunityChallenge m_Challenge;
    private readonly Label m_Title =
        new("", TextLook.DarkBold, 30) { Name = "OwnChestTitle", Pivot = Anchors.Left, Position = new Vector2(-438, 130), MaxWidth = BESIDE_PROMISE };
    private readonly Row m_Ladder = new() { Spacing = 10, Y = 34 };
    private readonly ProgressBar m_Bar = new(BAR) { Name = "OwnPoints", Position = new Vector2(-158, -76) };
    private readonly Label m_ToNext = new("", TextLook.DarkBold, 25) { Pivot = Anchors.Right, Position = new Vector2(438, -76), MaxWidth = 290 };
    private readonly Label m_Club =
        new("", TextLook.Faint, 22) { Name = "ClubPoints", Pivot = Anchors.Left, Position = new Vector2(-438, -122), MaxWidth = 870 };
    private readonly Label m_Promise = new(Text.Key("EACH_HAND_COUNTS"), TextLook.Faint, 21)
    {
        Pivot = Anchors.Right,
        Position = new Vector2(438, 136),
        Wraps = true,
        PrefersOneLine = true,
        LineHeight = 1,
        MaxWidth = 400,
    };
    private readonly Button m_Open;

    /// <summary>The index of the size that the club's chests have reached; -1 for none.</summary>
    private int m_Level = -1;
    private int m_Personal = -1;
    private bool m_IsOpened;

    public OwnChest(CommunityChallenge fair) : base("ui/frame_well")
    {
        (m_Challenge, Size) = (fair, new Vector2(WIDTH, 322));
        m_Open = new Button("ui/btn_orange", Text.Key("OPEN"), CommunityChallengeManager.Instance.ClaimChallengeReward, 30)
        { Name = "OpenClubChestButton", Size = new Vector2(240, 84), Position = new Vector2(318, -96), IsArmed = true };
        Add(m_Title, m_Ladder, m_Bar, m_ToNext, m_Club, m_Promise, m_Open);
    }

    /// <param name="personal">The player's own points.</param>
    /// <param name="all">The points of the club.</param>
    /// <param name="isGrowing">Whether the bar is animated from its previous value.</param>
    public void Show(int personal, int all, bool isGrowing = false)
    {
        var (tier, level) = (m_Challenge.TierAt(personal), m_Challenge.LevelAt(all));
        var isSameTier = m_Personal >= 0 && m_Challenge.TierAt(m_Personal) == tier;
        var isBetter = m_Personal >= 0 && (level > m_Level || tier > m_Challenge.TierAt(m_Personal));
        m_Level = level;
        ShowTitle(tier, level);
        if (!isSameTier) ShowLadder(tier);
        if (isBetter && tier >= 0) Hop(m_Ladder.Children[tier]);
        var next = Math.Min(tier + 1, m_Challenge.Tiers.Count - 1);
        var target = m_Challenge.Tiers[next].Target;
        m_Bar.From = next > 0 ? m_Challenge.Tiers[next - 1].Target : 0;
        if (isGrowing && isSameTier && personal < target && m_Personal < personal) m_Bar.SetProgress(m_Personal, personal, target);
        else m_Bar.SetProgress(personal, personal < target ? target : 0);
        m_Personal = personal;
        m_ToNext.Text = personal >= target
            ? Text.Key("BEST_OF_ALL_CHESTS")
            : Text.Key("X_POINTS_TO_Y", ("AMOUNT", Amounts.Written(target - personal)),
                ("TIER", Fair.NameOf(m_Challenge.Tiers[next].LanguageKeyTierName)));
        m_Club.Text = level == m_Challenge.Levels.Count - 1
            ? Text.Key("X_CLUB_POINTS", ("ALL", Amounts.Written(all)))
            : Text.Key("X_CLUB_POINTS_TO_Y", ("ALL", Amounts.Written(all)),
                ("AMOUNT", Amounts.Written(m_Challenge.Levels[level + 1].Target - all)), ("SIZE", Fair.SizeOf(m_Challenge.Levels[level + 1].Title)));
        ShowWhetherItOpens();
    }

    /// <summary>Lets the bar grow to the points of the next metal. <see cref="Show"/> then empties it for the one after that.</summary>
    public void FillUp()
    {
        var target = m_Challenge.Tiers[m_Challenge.TierAt(m_Personal) + 1].Target;
        m_Bar.SetProgress(m_Personal, target, target);
    }

    /// <summary>Shows the button that opens the chest, if the player can open it now. If they have opened it, says so.</summary>
    public void ShowWhetherItOpens()
    {
        m_Open.Active = m_Challenge.CanClaimFinalReward;
        m_ToNext.Active = !m_Open.Active;
        m_Promise.Active = !m_Open.Active && !m_Challenge.IsClaimed;
        if (!m_Challenge.IsClaimed || m_IsOpened) return;
        (m_IsOpened, m_Title.MaxWidth) = (true, WHOLE_LINE);
        ShowTitle(m_Challenge.TierReached, m_Challenge.LevelReached);
        ShowLadder(m_Challenge.TierReached);
    }

    private void ShowTitle(int tier, int level) => m_Title.Text = m_IsOpened ? Text.Key("CHEST_IS_OPENED")
        : tier < 0 || level < 0
        ? Text.Key("NO_CHEST_YET")
        : Text.Key("YOUR_CHEST_X_Y", ("TIER", Fair.NameOf(m_Challenge.Tiers[tier].LanguageKeyTierName)), ("SIZE", Fair.SizeOf(m_Challenge.Levels[level].Title)));

    /// <summary>Shows the contents of a chest of this metal, in the size that the club has reached.</summary>
    private void LookInto(int tier)
    {
        if (ItemManager.Instance.GetItemData(m_Challenge.ChestOf(tier, Math.Max(0, m_Level))) is not { } chest) return;
        var info = new ItemInfo(leansLeft: tier >= m_Challenge.Tiers.Count / 2) { Position = new Vector2(m_Ladder.Children[tier].X * m_Ladder.Scale.X, 96) };
        Find(INFO)?.Destroy();
        info.Name = INFO;
        Add(info);
        info.Show(chest);
    }

    private static void Hop(Node chest) =>
        chest.TweenScale(1.2f, 0.13f, Ease.OutCubic).Replacing().OnComplete(() => chest.TweenScale(1, 0.33f, Ease.OutBack));

    private void ShowLadder(int reached)
    {
        m_Ladder.Clear();
        m_Ladder.Scale = new Vector2(Math.Min(1, FITTING / (float)m_Challenge.Tiers.Count));
        for (var i = 0; i < m_Challenge.Tiers.Count; i++)
        {
            var (tier, isOwn, place) = (m_Challenge.Tiers[i], i == reached, i);
            m_Ladder.Add(new PressArea(() => LookInto(place))
            {
                Name = $"Chest {tier.LanguageKeyTierName}",
                Size = new Vector2(138),
                Alpha = i <= reached ? 1 : 0.85f,
                Content =
                {
                    new Frame(isOwn ? "ui/frame_lit" : "ui/frame_sheet") { Stretch = 0 },
                    new Image(Fair.ChestOf(tier.LanguageKeyTierName) + (isOwn && m_Challenge.IsClaimed ? "_open" : ""), isOwn ? 104 : 92)
                    { Y = 20, Alpha = i <= reached ? 1 : 0.6f },
                    new Label(Amounts.Written(tier.Target), isOwn ? TextLook.DarkBold : TextLook.Faint, 23) { Y = -46 },
                    i < reached ? new Image("icons/check", 50) { Position = new Vector2(50) } : new Node(),
                },
            });
        }
    }
}
