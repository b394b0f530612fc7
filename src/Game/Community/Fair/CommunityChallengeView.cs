using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>
/// The page of the fair, with the club's road and the player's own chest. It animates the progress that the player hasn't seen yet: first
/// the club's points, then the player's own. If the page closes early, the animation continues from there the next time. When the week is
/// over, the page only says so, until the new week's data has arrived. It also says if the player can't take part.
/// </summary>
internal sealed class CommunityChallengeView : Node
{
    private const float STEP_SECONDS = 0.7f, FULL_SECONDS = 0.4f;

    private static readonly int[] m_Fireworks = [2, 3, 3, 4, 4, 5];

    private readonly CommunityChallenge m_Challenge;
    private readonly FairRoad m_Road;
    private readonly RoundButton m_Last;
    private readonly OwnChest m_Own;
    private readonly Label m_WhyOver = new("", TextLook.DarkBold, 36) { Y = -76, MaxWidth = 760 };
    private readonly Frame m_Over;

    private bool m_IsPlaying;

    public CommunityChallengeView(CommunityChallenge fair)
    {
        (m_Challenge, Stretch) = (fair, 0);
        Add(m_Over = new Frame("ui/frame_well")
        {
            Stretch = 0,
            Content = { new Mascot("robin", new Vector2(240, 375)) { Y = -30, Scale = new Vector2(0.66f) }, m_WhyOver },
        });
        Add(m_Road = new FairRoad(fair) { Anchor = Anchors.Top });
        Add(m_Last = new RoundButton("ui/btn_round_naked", "icons/chest", ShowLast, 80)
        {
            Name = "LastFairButton",
            Anchor = Anchors.Top,
            Position = new Vector2(404, -13),
        });
        Add(m_Own = new OwnChest(fair) { Anchor = Anchors.Bottom });
        ShowWhetherItIsOver();
        m_Road.Show(Seen.Progress);
        m_Road.Dress(TierAt(Seen.Personal));
        m_Own.Show(Seen.Personal, Seen.Progress);
    }

    private static FairSeen Seen { get => CommunityChallengeManager.Instance.Seen; set => CommunityChallengeManager.Instance.Seen = value; }

    protected override void OnEnable()
    {
        Hear(CommunityEvents.OnCommunityChallengeProgressUpdated, Play);
        Hear(TimeEvents.OnSecondPassed, ShowWhetherItIsOver);
        m_IsPlaying = false;
    }

    protected override void OnStart() => Play();

    private void ShowWhetherItIsOver()
    {
        var isOver = m_Challenge.EndTime <= TimeManager.Instance.GetLongServerTimeSeconds();
        m_WhyOver.Text = Text.Key(isOver ? "WINNERS_ARE_COUNTED" : "FAIR_ONCE_A_WEEK");
        m_Over.Active = isOver || !m_Challenge.CanParticipate;
        m_Road.Active = m_Own.Active = !m_Over.Active;
        // Players who can't take part this week may still have to open last week's chest.
        m_Last.Active = !isOver && CommunityChallengeManager.Instance.LastChallengeResult is not null;
    }

    /// <summary>
    /// Shows last week's result. It is read only now, since the player may have opened the chest after this page was built.
    /// </summary>
    private static void ShowLast()
    {
        if (CommunityChallengeManager.Instance.LastChallengeResult is { } last) PopupManager.Instance.Show(new FairResult(last));
    }

    private string TierAt(int points) => m_Challenge.Tiers[Math.Max(0, m_Challenge.TierAt(points))].LanguageKeyTierName;

    private void Play()
    {
        m_Own.ShowWhetherItOpens();
        if (m_IsPlaying || m_Over.Active) return;
        m_IsPlaying = true;
        Run(CatchUp());
    }

    private IEnumerator CatchUp()
    {
        while (Seen.Progress < m_Challenge.Progress || Seen.Personal < m_Challenge.PersonalProgress)
        {
            while (Seen.Progress < m_Challenge.Progress)
            {
                var next = m_Challenge.LevelAt(Seen.Progress) + 1;
                Seen = Seen with
                {
                    Progress = next < m_Challenge.Levels.Count
                    ? Math.Min(m_Challenge.Progress, m_Challenge.Levels[next].Target) : m_Challenge.Progress
                };
                m_Road.RollTo(Seen.Progress);
                m_Own.Show(Seen.Personal, Seen.Progress);
                yield return new Seconds(STEP_SECONDS);
            }
            while (Seen.Personal < m_Challenge.PersonalProgress)
            {
                var next = m_Challenge.TierAt(Seen.Personal) + 1;
                if (next <= m_Challenge.TierReached)
                {
                    m_Own.FillUp();
                    yield return new Seconds(FULL_SECONDS);
                }
                Seen = Seen with
                {
                    Personal = next < m_Challenge.Tiers.Count
                    ? Math.Min(m_Challenge.PersonalProgress, m_Challenge.Tiers[next].Target) : m_Challenge.PersonalProgress
                };
                m_Own.Show(Seen.Personal, Seen.Progress, isGrowing: true);
                if (m_Challenge.TierAt(Seen.Personal) == next)
                {
                    m_Road.Dress(TierAt(Seen.Personal));
                    if (next == m_Challenge.TierReached) FireworkManager.Instance.Celebrate(m_Fireworks[Math.Min(next, m_Fireworks.Length - 1)]);
                }
                yield return new Seconds(STEP_SECONDS);
            }
        }
        m_IsPlaying = false;
    }
}
