using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tips;

/// <summary>A saucer on the rail beside the dealer, with a button to tip her. Her answer appears above it.</summary>
internal sealed class TipSaucer : Node, IUpdate
{
    private const float TIP_THE_DEALER_COOLDOWN = 2;
    private const float BALLOON_SECONDS = 6;

    private readonly PokerGame m_Game;
    private readonly RoundButton m_Button;
    private readonly TipBalloon m_Words = new() { Position = new Vector2(62, 44), MaxWidth = 480 };
    private double m_FreeAt;

    public TipSaucer(PokerGame game)
    {
        m_Game = game;
        m_Button = new RoundButton("ui/btn_round_blue", "icons/chips", Press, 68) { Name = "TipButton", Position = new Vector2(144, -24) };
        Add(m_Button);
        Add(m_Words);
    }

    public void Say(Text thanks) => m_Words.Show(thanks, m_Words.Hide, displayTime: BALLOON_SECONDS);

    public void Update()
    {
        var user = m_Game.Table.Seats.User;
        m_Button.Active = user is not null;
        // While it is the player's turn, they can't give any chips away.
        var isFree = user?.UserChips > m_Game.Tournament.SmallBlind && Stage.Current.Time.Real >= m_FreeAt && !m_Game.Table.IsUserToAct;
        if (m_Button.Interactable != isFree) m_Button.Interactable = isFree;
    }

    private void Press() => DealerTips.Offer(m_Game, () => m_FreeAt = Stage.Current.Time.Real + TIP_THE_DEALER_COOLDOWN);
}
