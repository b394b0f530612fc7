using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;

namespace Quillfern.Engine.Ui;

/// <summary>A field in which the player writes one line of text.</summary>
public sealed partial class TextField : Node, IPress, IDrag, ITextInput, IKeepsState
{
    private const float PADDING = 24, ROOM_WIDTH = 40;

    /// <summary>Fields with <see cref="TellsRoom"/> show how many more letters can be written if there are fewer than this.</summary>
    private const int LITTLE_ROOM = 20;

    private static readonly Colour m_Marking = "#8FD3A0";

    private readonly TextEdit m_Edit = new();
    private readonly TextLook m_Look;
    private readonly float m_Type;
    private readonly Frame m_Frame = new("ui/frame_well") { Stretch = 0 };
    private readonly Label m_Hint;
    private readonly Label m_Room = new("", TextLook.Faint, 22) { Anchor = Anchors.Right, X = -18, MaxWidth = ROOM_WIDTH, Active = false };
    private readonly FocusRing m_Ring = new();
    private string m_Shown = "";
    private float[] m_Places = [0];
    private float m_Scrolled;
    private bool m_IsReporting;
    private bool m_IsFocused;

    public TextField(Text hint, Action<string>? changed = null, float type = 30)
    {
        (m_Look, m_Type) = (TextLook.DarkBold, type);
        Changed += changed;
        Size = new Vector2(480, 84);
        MeetsPointer = true;
        Add(m_Frame);
        m_Hint = new Label(hint, TextLook.Faint, type) { Stretch = new Edges(24, 0), Align = Anchors.Left };
        Add(m_Hint, m_Room);
    }

    /// <summary>
    /// Raised when the text has really changed. The handler may set <see cref="Value"/> to a corrected text: the caret keeps its place, and
    /// the event isn't raised again.
    /// </summary>
    public event Action<string>? Changed;

    /// <summary>Raised with the text when the player presses Enter.</summary>
    public event Action<string>? Submitted;

    /// <summary>Returns whether a typed or pasted character is accepted. Control characters never are. Null: all others are.</summary>
    public Func<Rune, bool>? Takes { get; set; }

    /// <summary>The largest number of characters that can be typed or pasted.</summary>
    public int Limit { get; set; } = 200;

    /// <summary>Whether the field shows how many more letters can be written, once there are only a few.</summary>
    public bool TellsRoom { get; init; }

    /// <summary>Whether the field shows its hint while it is empty.</summary>
    public bool ShowsHint
    {
        get;
        set
        {
            field = value;
            m_Hint.Active = value && m_Edit.Text.Length == 0;
        }
    } = true;

    /// <summary>The room at the end of the field that the text leaves free, for example for a tick.</summary>
    public float RoomAtEnd { get; init; }

    /// <summary>Whether the field shows dots in place of the letters, as for a password.</summary>
    public bool IsSecret { get; init; }

    public string Value
    {
        get => m_Edit.Text;
        set
        {
            if (m_Edit.Text == value) return;
            m_Edit.Replace(value);
            ReportChange();
        }
    }

    public void SelectAll() => m_Edit.SelectAll();

    void IKeepsState.Succeed(Node before)
    {
        var earlier = (TextField)before;
        Value = earlier.Value;
        m_Edit.CopySelection(earlier.m_Edit);
    }

    private void ReportChange()
    {
        m_Hint.Active = ShowsHint && m_Edit.Text.Length == 0;
        var room = Limit - m_Edit.Text.Length;
        m_Room.Active = TellsRoom && room < LITTLE_ROOM;
        if (m_Room.Active) m_Room.Text = Math.Max(0, room).ToString(CultureInfo.InvariantCulture);
        m_Shown = IsSecret ? new string('•', m_Edit.Text.Length) : m_Edit.Text;
        m_Places = new float[m_Shown.Length + 1];
        for (var i = 1; i < m_Places.Length; i++) m_Places[i] = Stage.Current.Host.Measure(m_Shown[..i], m_Look.Face) * m_Type;
        if (m_IsReporting) return;
        m_IsReporting = true;
        Changed.Raise(m_Edit.Text);
        m_IsReporting = false;
    }

    private void Insert(string text)
    {
        text = Compose(text);
        // An accent may even arrive later than its letter. Both are then replaced by one character.
        var last = m_Edit.Previous(byWord: false);
        var letterBefore = m_Edit.Selected.Length == 0 ? m_Edit.Text[last..m_Edit.Caret] : "";
        var joined = Compose(letterBefore + text);
        var isJoined = !joined.StartsWith(letterBefore, StringComparison.Ordinal) && IsTaken(Rune.GetRuneAt(joined, 0));
        if (isJoined) text = joined;
        var room = Limit - m_Edit.Text.Length + (isJoined ? letterBefore : m_Edit.Selected).Length;
        var taken = new StringBuilder();
        foreach (var letter in text.EnumerateRunes())
        {
            if (!IsTaken(letter)) continue;
            if (taken.Length + letter.Utf16SequenceLength > room) break;
            taken.Append(letter);
        }
        if (taken.Length == 0) return;
        if (isJoined) m_Edit.MoveTo(last, selects: true);
        m_Edit.Insert(taken.ToString());
        ReportChange();
    }

    private bool IsTaken(Rune letter) => !Rune.IsControl(letter) && Takes?.Invoke(letter) != false;

    /// <summary>
    /// Joins letters with their accents, which some systems write as characters of their own. Broken characters, which can't be normalised,
    /// are replaced first.
    /// </summary>
    private static string Compose(string text) => string.Concat(text.EnumerateRunes()).Normalize();

    /// <summary>Replaces line breaks and tabs by one space between the words, and by nothing at either end.</summary>
    private static string InOneLine(string text) =>
        Breaks().Replace(text, found => found.Index == 0 || found.Index + found.Length == text.Length ? "" : " ");

    [GeneratedRegex(@"\s*[\t\n\v\f\r\u0085\u2028\u2029]\s*")]
    private static partial Regex Breaks();

    private void Delete(int upTo)
    {
        var before = m_Edit.Text;
        m_Edit.Delete(upTo);
        if (m_Edit.Text != before) ReportChange();
    }

    void ITextInput.Type(string text) => Insert(text);

    bool IFocus.KeyDown(in InputEvent key)
    {
        var host = Stage.Current.Host;
        switch (key.Key)
        {
            case Key.Left or Key.Right: m_Edit.Step(isBack: key.Key == Key.Left, byWord: key.Control, selects: key.Shift); return true;
            case Key.Home: m_Edit.MoveTo(0, key.Shift); return true;
            case Key.End: m_Edit.MoveTo(m_Edit.Text.Length, key.Shift); return true;
            case Key.Backspace: Delete(m_Edit.Previous(key.Control)); return true;
            case Key.Delete: Delete(m_Edit.Next(key.Control)); return true;
            case Key.A when key.Control: m_Edit.SelectAll(); return true;
            case Key.V when key.Control: Insert(InOneLine(host.Clipboard)); return true;
            case Key.C or Key.X when key.Control:
                if (IsSecret || m_Edit.Selected.Length == 0) return true;
                host.Clipboard = m_Edit.Selected;
                if (key.Key == Key.X) Delete(m_Edit.Caret);
                return true;
            case Key.Enter: Submitted.Raise(m_Edit.Text); return true;
            case Key.Escape: Stage.Current.Keyboard.Focus(null); return false;
            // Letters arrive as text, not here. Their keys count as handled, so that they don't trigger the game's shortcuts.
            default: return key is { Control: false, Key: not (Key.Tab or Key.Up or Key.Down) };
        }
    }

    bool IFocus.CanFocus => Interactable;
    void IFocus.Focus(bool byKey)
    {
        m_IsFocused = true;
        if (byKey) m_Edit.SelectAll();
    }

    void IFocus.Blur()
    {
        m_IsFocused = false;
        m_Edit.MoveTo(m_Edit.Caret, false);
    }

    void IPress.Down(in PointerEvent at)
    {
        m_Edit.MoveTo(PlaceAt(at.Place), false);
        if (!at.IsDouble) return;
        if (IsSecret) m_Edit.SelectAll();
        else m_Edit.SelectWord();
    }

    void IDrag.Drag(in PointerEvent at) => m_Edit.MoveTo(PlaceAt(at.Place), true);

    private int PlaceAt(Vector2 canvas)
    {
        var x = ToLocal(canvas).X - Box.Left - PADDING + m_Scrolled;
        for (var i = 1; i < m_Places.Length; i++)
            if ((m_Places[i] + m_Places[i - 1]) / 2 > x) return i - 1;
        return m_Shown.Length;
    }

    protected internal override void DrawOver(Painter painter)
    {
        var box = Box;
        if (m_IsFocused) m_Ring.Draw(painter, box.Grown(2), 26);
        var inner = new Box(box.Left + PADDING, box.Bottom, Math.Max(1, box.Width - 2 * PADDING - (m_Room.Active ? ROOM_WIDTH : RoomAtEnd)), box.Height);
        var caret = m_IsFocused ? m_Places[m_Edit.Caret] : 0;
        // Scroll so that the caret is visible, but leave no empty room behind a text that has become shorter.
        var most = Math.Min(caret, Math.Max(0, m_Places[^1] - inner.Width + 4));
        m_Scrolled = Math.Clamp(m_Scrolled, Math.Max(0, caret - inner.Width + 4), most);
        var start = new Vector2(inner.Left - m_Scrolled, inner.Centre.Y);
        var height = m_Type * 1.3f;
        painter.PushClip(inner.Grown(3));
        var (from, to) = m_Edit.Selection;
        if (m_IsFocused && to > from)
        {
            var (left, right) = (m_Places[from], m_Places[to]);
            painter.Fill(new Box(start.X + left, start.Y - height / 2, right - left, height), m_Marking, m_Marking);
        }
        var down = Stage.Current.Host.CapHeight(m_Look.Face) * m_Type / 2;
        if (m_Shown.Length > 0) painter.Write(m_Shown, m_Look, m_Type, start - new Vector2(0, down), Colour.White);
        if (m_IsFocused && Stage.Current.Time.Real % 1 < 0.6)
            painter.Fill(new Box(start.X + caret, start.Y - height / 2, 3, height), m_Look.Bottom, m_Look.Bottom);
        painter.PopClip();
    }
}
