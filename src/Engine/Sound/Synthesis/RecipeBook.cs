namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>
/// The recipes of a folder: one file for each sound, named after it, and <c>instruments.txt</c> with instruments for all of them. Recipes
/// that can't be read are left out and reported in <see cref="Faults"/>.
/// </summary>
public sealed class RecipeBook
{
    private const string SHARED = "instruments";

    private readonly List<Recipe> m_Recipes = [];
    private readonly List<RecipeException> m_Faults = [];

    public RecipeBook(string folder)
    {
        var instruments = new Instruments();
        var shared = Path.Combine(folder, SHARED + ".txt");
        var sharedText = File.Exists(shared) ? File.ReadAllText(shared) : "";
        Try(() => Block.Nest(Line.Read(shared, sharedText)).ForEach(block => Try(() =>
            instruments.Add(block.Line.Head == "instrument" ? block : throw block.Line.Fault("only instruments stand here")))));
        foreach (var file in Directory.GetFiles(folder, "*.txt").Order(StringComparer.Ordinal))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            if (name != SHARED) Try(() => m_Recipes.Add(new Recipe(name, file, File.ReadAllText(file), instruments, sharedText)));
        }
    }

    public IReadOnlyList<Recipe> Recipes => m_Recipes;
    public IReadOnlyList<RecipeException> Faults => m_Faults;

    private void Try(Action read)
    {
        try
        {
            read();
        }
        catch (RecipeException fault)
        {
            m_Faults.Add(fault);
        }
    }
}
