using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>The shields of all leagues in a row. A press on one opens its page.</summary>
public sealed class LeagueShieldRow : Node
{
    private const float STEP = 80, GROWN = 1.42f;

    private readonly List<Shield> m_Shields = [];
    private readonly Image m_Glow = new("fx/glow", 130) { Tint = "#F2A93B99" };

    public LeagueShieldRow(IEnumerable<League> leagues, int reached, Action<int> choose)
    {
        Add(m_Glow);
        foreach (var league in leagues)
        {
            var index = m_Shields.Count;
            m_Shields.Add(new Shield(league, () => choose(index)) { Alpha = index <= reached ? 1 : 0.62f });
        }
        for (var i = 0; i < m_Shields.Count; i++)
        {
            m_Shields[i].X = (i - (m_Shields.Count - 1) / 2f) * STEP;
            Add(m_Shields[i]);
        }
    }

    /// <summary>Highlights a shield. -1 highlights none, for the page without a league.</summary>
    public void Mark(int index)
    {
        m_Glow.Active = index >= 0 && index < m_Shields.Count;
        for (var i = 0; i < m_Shields.Count; i++) m_Shields[i].TweenScale(i == index ? GROWN : 1, 0.15f, Ease.OutQuad).Replacing();
        if (m_Glow.Active) m_Glow.X = m_Shields[index].X;
    }

    private sealed class Shield : Pressable
    {
        private readonly Action m_Press;

        public Shield(League league, Action press)
        {
            (m_Press, Name, Size) = (press, $"League{league.leagueIndex}", new Vector2(64));
            Add(new Image(LeagueLook.ShieldOf(league.Place), 64));
        }

        protected override void OnPress() => m_Press();
    }
}
