using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Leagues.Challenge;

/// <summary>
/// Shows the league's chest, how full it is and how much time is left. A press on the chest lists its contents or, if it is full, opens it.
/// </summary>
internal sealed class LeagueChallengeSheet : Frame
{
    private const float CHEST = 196;

    private readonly Func<Button> m_PlayButton;
    private Label m_Time = new("", TextLook.Faint, 22);
    private bool m_IsFull;

    /// <param name="playButton">Creates the button that leads the player to the tables, where the chest fills.</param>
    public LeagueChallengeSheet(Func<Button> playButton) : base("ui/frame_sheet")
    {
        m_PlayButton = playButton;
        Size = new Vector2(960, 196);
        Fill();
    }

    private static LeagueChallenge Challenge => LeagueChallenge.Instance;

    protected override void OnEnable()
    {
        Hear(LeagueEvents.OnLeagueChallengeProgressUpdated, Fill);
        Hear(LeagueEvents.OnChallengeTimerUpdated, CountDown);
    }

    private void Fill()
    {
        if (Challenge.Chest is not { } chest) return;
        var (data, info) = (Challenge.Data, new ItemInfo { Position = new Vector2(-378, 70) });
        var done = Math.Min(data.pointsAchieved, data.pointsNeeded);
        m_IsFull = Challenge.IsClaimable;
        Clear();
        var drawing = new Image(chest.Drawing, CHEST) { Position = new Vector2(-378, 6) };
        if (m_IsFull)
        {
            Add(new Image("fx/rays", 230) { X = -378, Tint = LeagueLook.LightOf(Challenge.League), Alpha = 0.8f });
            drawing.Scale = new Vector2(0.96f);
            drawing.TweenScale(1.02f, 0.33f, Ease.OutSine).Forever(Rounds.Yoyo);
        }
        Add(drawing);
        if (m_IsFull)
        {
            var sparks = Celebration.Sparks(new Vector2(150, 110));
            sparks.X = -378;
            Add(sparks);
        }
        Add(new Label(Challenge.InColour(Text.Key(m_IsFull ? "LEAGUE_CHEST_IS_FULL" : "LEAGUE_CHEST_FILLS")), TextLook.DarkBold, 30)
        {
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1,
            Pivot = Anchors.Left,
            Position = new Vector2(-270, 54),
            MaxWidth = 440,
        });
        Add(m_Time = new Label("", TextLook.Faint, 22) { Pivot = Anchors.Left, Position = new Vector2(-270, 8), MaxWidth = 440 });
        var bar = new ProgressBar(430, 30) { Position = new Vector2(-54, -34), ShowsText = false };
        bar.SetProgress(done, data.pointsNeeded);
        Add(bar);
        Add(new Label($"{Amounts.Written(done)} / {Amounts.Written(data.pointsNeeded)}", TextLook.Light, 20) { Position = bar.Position });
        var button = m_IsFull
            ? new Button("ui/btn_orange", Text.Key("OPEN"), Challenge.ClaimLeagueChallengeChest, 42)
            { Name = "OpenLeagueChestButton", Size = new Vector2(252, 108), X = 322 }
            : m_PlayButton();
        Add(button);
        Add(new PressArea(PressChest) { Name = "LeagueChest", Size = new Vector2(180), X = -378 });
        Add(info);
        CountDown(Challenge.ChallengeTimeLeft);

        void PressChest()
        {
            if (m_IsFull) button.Press();
            else info.Show(chest);
        }
    }

    /// <summary>
    /// Updates the time left. If the player doesn't open a full chest before the time is over, the chest is moved to their items, and an
    /// empty one appears here.
    /// </summary>
    private void CountDown(long seconds)
    {
        if (m_IsFull != Challenge.IsClaimable)
        {
            Fill();
            return;
        }
        var time = Text.Key(m_IsFull ? "CLAIM_CHEST_WITHIN" : "PROGRESS_RESETS_IN", ("TIME", Times.ShortFormatTimeForTimers(seconds)));
        m_Time.Text = m_IsFull ? Challenge.InColour(time) : time;
    }
}
