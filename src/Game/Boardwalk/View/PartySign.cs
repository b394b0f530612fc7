using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.View;

/// <summary>A sign below the purse during a rolling party: which tiles pay more, and for how long.</summary>
internal sealed class PartySign : Node
{
    private readonly Image m_Colour = new("board/band", 66) { Position = new Vector2(-224, 18), Content = { new Image("people/lantern_on", 52) { X = 56 } } };
    private readonly Image m_Station = new("board/station", 50) { Position = new Vector2(-204, 18) };
    private readonly Label m_Words = new("", TextLook.Light, 26) { X = 64, Size = new Vector2(400, 76), Wraps = true, Align = Anchors.Left };
    private readonly Label m_Time = new("", TextLook.Gold, 22) { Name = "PartyTime", Position = new Vector2(-204, -20), MaxWidth = 120 };

    private bool m_IsOn;

    public PartySign()
    {
        (Anchor, Pivot, Size, Active) = (Anchors.TopLeft, Anchors.TopLeft, new Vector2(560, 92), false);
        Add(new Frame("ui/frame_panel") { Stretch = 0 });
        Add(m_Colour, m_Station, m_Words, m_Time);
        Show();
    }

    /// <summary>
    /// Whether there is room for the sign. There is no room while the player rolls deluxe dice, while a tile is lifted, or while something
    /// is shown on the street.
    /// </summary>
    public bool HasRoom { set => Active = value && m_IsOn; }

    /// <summary>Updates the sign after a change of the party.</summary>
    public void Show()
    {
        m_IsOn = RollingParty.Instance.Running is not null;
        if (RollingParty.Instance.Running?.Data is not { } party) return;
        var colour = BoardwalkConverter.ConvertTileColor(party.StreetColor);
        m_Station.Active = colour == BoardwalkStreetColor.None;
        m_Colour.Active = !m_Station.Active;
        m_Colour.Tint = TileLook.ColourOf(colour);
        m_Words.Text = Text.Key(
            m_Station.Active ? "PARTY_OF_STATIONS" : "PARTY_OF_STREETS",
            ("AMOUNT", party.ChipsMultiplier.ToString(CultureInfo.InvariantCulture)));
        CountDown();
    }

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, CountDown);
        CountDown();
    }

    private void CountDown() => m_Time.Text = Times.FormatTimeSeconds(RollingParty.Instance.Running?.SecondsLeft ?? 0);
}
