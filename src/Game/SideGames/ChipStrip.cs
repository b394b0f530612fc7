using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>
/// A strip of chips from which the player chooses the stake. Three chips are visible. An arrow moves the strip by one chip, and a swipe by as
/// many as it is long. The chosen chip is higher than the others.
/// </summary>
public sealed class ChipStrip : Node
{
    private const int SEEN = 3;
    private const float STEP = 102, SWIPE = 50;
    private const float LOCKED = 0.45f;

    private readonly IReadOnlyList<long> m_Stakes;
    private readonly List<StakeChip> m_Chips = [];
    private readonly RoundButton m_Left, m_Right;
    private int m_First;
    private float m_Swiped;

    /// <param name="stakes">The stakes in ascending order.</param>
    /// <param name="stake">The stake that is chosen at first.</param>
    /// <param name="chosen">Called when the player has chosen another stake.</param>
    public ChipStrip(IReadOnlyList<long> stakes, long stake, Action<long> chosen)
    {
        (m_Stakes, Size) = (stakes, new Vector2(430, 120));
        AddComponent(new PointerEvents { DragBegan = _ => m_Swiped = 0, Dragged = at => m_Swiped += at.Moved.X, DragEnded = _ => Swipe() });
        Add(m_Left = new RoundButton("ui/btn_round_blue", "icons/back", () => Turn(-1), 72) { Name = "LowerStakes", X = -188 });
        Add(m_Right = new RoundButton("ui/btn_round_blue", "icons/arrow_right", () => Turn(1), 72) { Name = "HigherStakes", X = 188 });
        foreach (var value in stakes)
        {
            var chip = new StakeChip(value, () =>
            {
                if (Selected == value) return;
                Selected = value;
                Show();
                chosen(value);
            })
            { Name = $"Stake{value}" };
            m_Chips.Add(chip);
            Add(chip);
        }
        Show(stake);
    }

    public long Selected { get; private set; }

    public bool IsLocked
    {
        set => (Interactable, Alpha) = (!value, value ? LOCKED : 1);
    }

    /// <summary>Chooses a stake for the player, and moves the strip to it.</summary>
    public void Show(long stake)
    {
        Selected = stake;
        m_First = Math.Clamp(IndexOf(stake) - 1, 0, Math.Max(0, m_Stakes.Count - SEEN));
        Show();
    }

    private int IndexOf(long stake) => Math.Max(0, m_Stakes.ToList().IndexOf(stake));

    private void Swipe()
    {
        if (MathF.Abs(m_Swiped) > SWIPE) Turn(-(int)MathF.Round(m_Swiped / STEP, MidpointRounding.AwayFromZero));
    }

    private void Turn(int by)
    {
        m_First = Math.Clamp(m_First + by, 0, Math.Max(0, m_Stakes.Count - SEEN));
        Show();
    }

    private void Show()
    {
        for (var i = 0; i < m_Chips.Count; i++)
        {
            m_Chips[i].Active = i >= m_First && i < m_First + SEEN;
            m_Chips[i].X = (i - m_First - 1) * STEP;
            m_Chips[i].IsChosen = m_Stakes[i] == Selected;
        }
        m_Left.Active = m_First > 0;
        m_Right.Active = m_First < m_Stakes.Count - SEEN;
    }

    /// <summary>A chip for one of the stakes. The chosen one moves gently up and down.</summary>
    private sealed class StakeChip : Pressable
    {
        private const float WIDTH = 100, LOW = 2, HIGH = 20, BOB = 6, BOB_SECONDS = 2;

        private readonly Action m_Choose;
        private readonly Image m_Glow = new("fx/glow", 190) { Active = false, Light = true, Tint = "#FFB84AB0", Y = 6 };
        private readonly ChipPicture m_Chip;
        private float m_Height = LOW;

        public StakeChip(long value, Action choose)
        {
            (m_Choose, Size) = (choose, new Vector2(WIDTH));
            Add(m_Glow);
            Add(new Image("fx/glow", 120) { Tint = "#0B1526A0", Y = -30, Scale = new Vector2(1, 0.4f) });
            Add(m_Chip = new ChipPicture(value, WIDTH) { Y = LOW });
        }

        public bool IsChosen
        {
            get;
            set
            {
                if (field == value) return;
                field = m_Glow.Active = IsSilent = value;
                Tween.To(this, static chip => chip.m_Height, static (chip, height) => chip.m_Height = height, value ? HIGH : LOW, 0.2f, Ease.OutBack)
                    .Replacing();
            }
        }

        public override void Update()
        {
            base.Update();
            m_Chip.Y = m_Height + (IsChosen ? BOB / 2 * MathF.Sin((float)(Stage.Current.Time.Scaled / BOB_SECONDS * MathF.Tau)) : 0);
        }

        protected override void OnPress() => m_Choose();
    }
}
